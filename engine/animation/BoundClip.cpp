/*
 * Turns a clip's tracks and calls into objects bound to a subtree of the scene. Each track and
 * call is resolved on its own, and a failure becomes an entry in Errors instead of ending the
 * construction. A call is matched to the first component whose registered type has a handler of
 * that name.
 */
#include "engine/animation/BoundClip.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

Component* FindHandlerOwner(const SceneObject& object, std::string_view handler) {
  for (const auto& owned : object.Components()) {
    Component& component = *owned;
    const Type* type = Type::Find(typeid(component));
    if (type != nullptr && type->FindHandler(handler) != nullptr) return &component;
  }
  return nullptr;
}

}  // namespace

BoundClip::BoundClip(SceneObject& top, const AnimationClip& clip, const std::string& name) : _clip(clip) {
  const auto tryTo = [&](auto action) {
    try {
      action();
    } catch (const std::exception& error) {
      Errors.push_back("clip \"" + name + "\": " + error.what());
    }
  };
  for (const AnimationTrack& track : clip.Tracks) {
    tryTo([&] { Tracks.emplace_back(top, track); });
  }
  for (const AnimationCall& call : clip.Calls) {
    // Seconds become normalized time: a call at 1.5 in a 2 second clip gets 0.75.
    tryTo([&] { Calls.push_back({call.At / clip.Seconds, Wire(top, call)}); });
  }
}

std::unique_ptr<Event<>> BoundClip::Wire(SceneObject& top, const AnimationCall& call) {
  SceneObject* object = call.Object.empty() ? &top : top.Find(call.Object);
  if (object == nullptr) throw std::runtime_error("there is no object \"" + call.Object + "\"");
  Component* target = FindHandlerOwner(*object, call.Handler);
  // Without an object path, the nearest ancestor with the handler is used if the object itself has
  // none. A given path is not widened this way.
  if (call.Object.empty()) {
    for (const SceneObject* at = top.Parent(); target == nullptr && at != nullptr; at = at->Parent()) {
      target = FindHandlerOwner(*at, call.Handler);
    }
  }
  if (target == nullptr) {
    throw std::runtime_error("no component on " + object->ScenePath() + " has a handler \"" + call.Handler + "\"");
  }
  auto handler = std::make_unique<Event<>>();
  call.With ? handler->Wire(*target, call.Handler, *call.With) : handler->Wire(*target, call.Handler);
  return handler;
}

// One lost target is enough: Animator::Find then binds the whole clip again.
bool BoundClip::IsGone() const {
  return std::ranges::any_of(Tracks, [](const BoundTrack& track) { return track.IsGone(); });
}

}  // namespace Engine
