#include "engine/animation/BoundClip.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

BoundClip::BoundClip(SceneObject& top, const AnimationClip& clip, const std::string& name) : _clip(clip) {
  const auto tryTo = [&](auto action) {
    try {
      action();
    } catch (const std::exception& error) {
      Errors.push_back("clip \"" + name + "\": " + error.what());
    }
  };
  for (const AnimationTrack& track : clip.Tracks) {
    tryTo([&] { Fields.emplace_back(top, track); });
  }
  for (const AnimationCall& call : clip.Calls) {
    tryTo([&] { Calls.push_back({call.At / clip.Seconds, Wire(top, call)}); });
  }
}

std::unique_ptr<Event<>> BoundClip::Wire(SceneObject& top, const AnimationCall& call) {
  SceneObject* object = call.Object.empty() ? &top : top.Find(call.Object);
  if (object == nullptr) throw std::runtime_error("there is no object \"" + call.Object + "\"");
  const auto target = std::ranges::find_if(object->Components(), [&](const auto& component) {
    const Type* type = Type::Find(typeid(*component));
    return type != nullptr && type->FindHandler(call.Handler) != nullptr;
  });
  if (target == object->Components().end()) {
    throw std::runtime_error("no component on " + object->ScenePath() + " has a handler \"" + call.Handler + "\"");
  }
  auto handler = std::make_unique<Event<>>();
  call.With ? handler->Wire(**target, call.Handler, *call.With) : handler->Wire(**target, call.Handler);
  return handler;
}

bool BoundClip::IsGone() const {
  return std::ranges::any_of(Fields, [](const AnimatedField& field) { return field.IsGone(); });
}

}  // namespace Engine
