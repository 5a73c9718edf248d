/*
 * Starts coroutines and builds delayed and repeated calls from them. Each Schedule method, like
 * Repeat, wraps its action in a small sequence and hands it to Run, which starts it on this
 * component. A missing action, owner or target gives an empty handle and starts nothing.
 */
#include "framework/core/engine/CoroutineRunner.h"

#include "engine/scene/SceneObject.h"
#include "framework/core/engine/Waits.h"

namespace Halvik {

namespace {

using Action = ICoroutineRunner::Action;

// The helpers here take their parameters by value, since the coroutine frame must own them across
// the wait. References could dangle once the scheduling method returns.
Sequence CallAfterFrames(std::int32_t frames, Action action) {
  co_await WaitForFrames(frames);
  action();
}

Sequence CallAtTimestamp(Action action, std::int64_t timestamp, ICoroutineRunner::TimestampProvider timestampProvider) {
  co_await WaitForTimestamp(timestamp, timestampProvider);
  action();
}

Sequence CallAfterSeconds(Action action, float seconds) {
  // With a delay of zero or less there is no wait, so the action runs before the scheduling call
  // returns.
  if (seconds > 0) co_await Seconds(seconds);
  action();
}

Sequence CallAfterRealSeconds(Action action, float seconds) {
  if (seconds > 0) co_await RealSeconds(seconds);
  action();
}

// Waits before each call, so a step of 2 seconds gives calls after about 2, 4 and 6 seconds.
// Finding the target gone or inactive ends the sequence for good; activating it again does not
// resume the calls.
Sequence CallRepeatedly(Ref<SceneObject> target, Action action, float stepSeconds) {
  while (target && target->IsActive()) {
    co_await Seconds(stepSeconds);
    action();
  }
}

}  // namespace

SequenceHandle CoroutineRunner::Run(Sequence sequence, const Ref<Component>& owner) {
  return owner ? Sequences::Start(*owner, std::move(sequence)) : SequenceHandle();
}

SequenceHandle CoroutineRunner::Run(Sequence sequence) {
  return Sequences::Start(*this, std::move(sequence));
}

bool CoroutineRunner::Stop(SequenceHandle& handle) {
  return Sequences::Stop(handle);
}

SequenceHandle CoroutineRunner::ScheduleWithFrames(std::int32_t framesDelay, Action action) {
  return action ? Run(CallAfterFrames(framesDelay, std::move(action))) : SequenceHandle();
}

SequenceHandle CoroutineRunner::ScheduleWithTimestamp(Action action, std::int64_t timestamp,
                                                      TimestampProvider timestampProvider) {
  return action ? Run(CallAtTimestamp(std::move(action), timestamp, std::move(timestampProvider))) : SequenceHandle();
}

SequenceHandle CoroutineRunner::ScheduleWithSeconds(Action action, float timeSeconds) {
  return action ? Run(CallAfterSeconds(std::move(action), timeSeconds)) : SequenceHandle();
}

SequenceHandle CoroutineRunner::ScheduleWithSecondsRealtime(Action action, float timeSeconds) {
  return action ? Run(CallAfterRealSeconds(std::move(action), timeSeconds)) : SequenceHandle();
}

SequenceHandle CoroutineRunner::Repeat(const Ref<SceneObject>& target, Action action, float stepSeconds) {
  return target && action ? Run(CallRepeatedly(target, std::move(action), stepSeconds)) : SequenceHandle();
}

}  // namespace Halvik
