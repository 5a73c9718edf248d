/*
 * Declares the component that hosts sequences and timed calls for other code. The handle a method
 * returns can be passed to Stop, and an empty one means that nothing was started.
 */
#pragma once

#include "engine/scene/Component.h"
#include "framework/core/engine/ICoroutineRunner.h"

namespace Halvik {

// The global runner. Start-up adds it to an object that survives scene changes.
class CoroutineRunner : public Component, public ICoroutineRunner {
 public:
  // Starts the sequence on the owner instead of this runner.
  SequenceHandle Run(Sequence sequence, const Ref<Component>& owner) override;
  SequenceHandle Run(Sequence sequence) override;
  bool Stop(SequenceHandle& handle) override;

  SequenceHandle ScheduleWithFrames(std::int32_t framesDelay, Action action) override;
  SequenceHandle ScheduleWithTimestamp(Action action, std::int64_t timestamp,
                                       TimestampProvider timestampProvider) override;
  // A delay of zero or less calls the action synchronously, unlike CallDelayer.
  SequenceHandle ScheduleWithSeconds(Action action, float timeSeconds) override;
  SequenceHandle ScheduleWithSecondsRealtime(Action action, float timeSeconds) override;
  SequenceHandle Repeat(const Ref<SceneObject>& target, Action action, float stepSeconds) override;
};

}  // namespace Halvik
