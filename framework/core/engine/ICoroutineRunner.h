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

// Runs sequences and later calls for code that is no component itself. What cannot be started gives an empty handle.
// Main thread only.
class ICoroutineRunner : public ICustomService {
 public:
  using Action = std::function<void()>;
  using TimestampProvider = std::function<std::int64_t()>;  // Unix seconds

  // Ends with the owner, and when the owner's object is switched off; without an owner it runs to its end.
  virtual SequenceHandle Run(Sequence sequence, const Ref<Component>& owner) = 0;
  virtual SequenceHandle Run(Sequence sequence) = 0;
  // Clears the handle; true when it held one.
  virtual bool Stop(SequenceHandle& handle) = 0;

  // A delay of 0 or less calls at once.
  virtual SequenceHandle ScheduleWithFrames(std::int32_t framesDelay, Action action) = 0;
  // Looks at the clock once a second, the first time after one second.
  virtual SequenceHandle ScheduleWithTimestamp(Action action, std::int64_t timestamp,
                                               TimestampProvider timestampProvider) = 0;
  virtual SequenceHandle ScheduleWithSeconds(Action action, float timeSeconds) = 0;  // of game time
  virtual SequenceHandle ScheduleWithSecondsRealtime(Action action, float timeSeconds) = 0;

  // Again and again, for as long as the target is active before each wait.
  virtual SequenceHandle Repeat(const Ref<SceneObject>& target, Action action, float stepSeconds) = 0;
};

}  // namespace Halvik
