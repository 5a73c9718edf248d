/*
 * Ties one action to the pool thread that runs it. Status changes flow through the notifier until
 * Finish cuts the link; after that the handle can still be used, but reaches no thread.
 */
#pragma once

#include <mutex>

#include "engine/stepping/BackgroundWork.h"
#include "framework/core/threads/IThreadPoolInfo.h"
#include "framework/core/threads/IThreadRun.h"

namespace Halvik {

// SetState is called with the run's lock held, so an implementation must not call back into the
// run.
class IThreadStatusNotifier {
 public:
  virtual ~IThreadStatusNotifier() = default;
  virtual void SetState(ThreadStatus threadStatus) = 0;
};

class ThreadRun : public IThreadRun {
 public:
  ThreadRun(IThreadStatusNotifier* notifier, std::int32_t threadNumber)
      : _notifier(notifier), _threadNumber(threadNumber) {}

  bool Wait(std::string_view debugInfo) override;
  bool Wait(std::int32_t milliseconds, std::string_view debugInfo) override;
  void Resume(std::string_view debugInfo) override;
  void Shutdown() override;
  void NetworkRequestWait() override;
  void NetworkRequestResume() override;

  // Needs no lock, as stop_source is thread-safe. Sleep relies on this, since it calls it while
  // holding _lock.
  bool IsShutdown() const override { return _cancellation.stop_requested(); }
  std::string LastDebugInfo() const override;
  bool IsWaitingForNetwork() const override;
  std::stop_token CancellationToken() const override { return _cancellation.get_token(); }
  std::int32_t ThreadNumber() const override { return _threadNumber; }

  // Detaches the run from its thread after the action returns, so that stale handles cannot affect later actions.
  void Finish();

 private:
  // `guard` must already hold _lock.
  bool Sleep(std::unique_lock<std::mutex>& guard, std::int32_t milliseconds);
  void SetState(ThreadStatus status);

  mutable std::mutex _lock;
  BackgroundCondition _changed;
  // Stays set until a wait uses it, so a Resume that comes early is not lost.
  bool _isResumed = false;
  bool _isWaitingForNetwork = false;
  std::string _lastDebugInfo = "ThreadRun constructor";
  std::stop_source _cancellation;
  IThreadStatusNotifier* _notifier;  // null once the action has returned
  const std::int32_t _threadNumber;
};

}  // namespace Halvik
