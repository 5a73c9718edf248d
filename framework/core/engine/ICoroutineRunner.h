#pragma once

#include <cstdint>
#include <functional>

#include "engine/scene/Sequence.h"
#include "framework/core/ICustomService.h"

namespace Engine {
class Component;
class SceneObject;
}  // namespace Engine

namespace Halvik {

// Runs sequences and delayed calls for code outside components. Returns an empty handle if nothing was started. Main
// thread only.
class ICoroutineRunner : public ICustomService {
 public:
  using Action = std::function<void()>;
  using TimestampProvider = std::function<std::int64_t()>;  // Unix seconds

  // The sequence stops when the owner is destroyed or deactivated. Without an owner it runs to completion.
  virtual SequenceHandle Run(Sequence sequence, const Ref<Component>& owner) = 0;
  virtual SequenceHandle Run(Sequence sequence) = 0;
  // Stops the sequence and clears the handle. Returns true if the handle was set.
  virtual bool Stop(SequenceHandle& handle) = 0;

  // A delay of 0 or less calls the action immediately.
  virtual SequenceHandle ScheduleWithFrames(std::int32_t framesDelay, Action action) = 0;
  // Polls the clock once a second, starting after one second.
  virtual SequenceHandle ScheduleWithTimestamp(Action action, std::int64_t timestamp,
                                               TimestampProvider timestampProvider) = 0;
  virtual SequenceHandle ScheduleWithSeconds(Action action, float timeSeconds) = 0;  // game time
  virtual SequenceHandle ScheduleWithSecondsRealtime(Action action, float timeSeconds) = 0;

  // Repeats the action while the target is active, which is checked before each wait.
  virtual SequenceHandle Repeat(const Ref<SceneObject>& target, Action action, float stepSeconds) = 0;
};

}  // namespace Halvik
