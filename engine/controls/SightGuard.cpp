/*
 * Judges taps by how long the content has been in view: Restart notes the frame of a change,
 * Update takes the time one frame later, and the queries ask each running guard from the object up
 * to the root.
 */
#include "engine/controls/SightGuard.h"

#include "engine/base/FunctionRef.h"
#include "engine/base/Type.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

TYPE(SightGuard, Component) {}

namespace {

constexpr double RoundingError = 0.001;  // of times that are computed from the length of a frame

// Without any running guard, the answer is true.
bool AllAround(const SceneObject& object, FunctionRef<bool(const SightGuard&)> check) {
  for (const SceneObject* at = &object; at != nullptr; at = at->Parent()) {
    const auto* guard = at->GetComponent<SightGuard>();
    if (guard != nullptr && guard->IsRunning() && !check(*guard)) return false;
  }
  return true;
}

}  // namespace

void SightGuard::Restart(SceneObject& object, Delay delay) {
  auto* guard = object.GetComponent<SightGuard>();
  (guard != nullptr ? *guard : object.AddComponent<SightGuard>()).Restart(delay);
}

bool SightGuard::IsSeen(const SceneObject& object, double time, double previous) {
  return AllAround(object, [&](const SightGuard& guard) {
    const double start = guard._since - RoundingError;
    // With Replaced, a tap after 0.55 s passes the aimed 0.5, but not the 0.6 that applies if the
    // tap before it preceded the change.
    const double delay = previous < start ? guard._delay.Repeated : guard._delay.Aimed;
    // Until Update has run in the frame after the change, _since still belongs to the previous
    // one.
    return Time::FrameCount() > guard._changedFrame + 1 && time - start >= delay;
  });
}

bool SightGuard::IsUnchangedSince(const SceneObject& object, int frame) {
  return AllAround(object, [&](const SightGuard& guard) { return guard._changedFrame < frame; });
}

void SightGuard::Restart(Delay delay) {
  _changedFrame = Time::FrameCount();
  _delay = delay;
}

void SightGuard::Update() {
  if (Time::FrameCount() == _changedFrame + 1) _since = Time::UnscaledNow();
}

}  // namespace Engine
