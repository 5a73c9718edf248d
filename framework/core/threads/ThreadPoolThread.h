#pragma once

#include <atomic>
#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>

#include "framework/core/threads/ThreadRun.h"

namespace Halvik {

// A pool thread that runs actions one at a time until it is shut down. It keeps itself alive while running.
class ThreadPoolThread : public IThreadPoolThreadInfo,
                         public IThreadStatusNotifier,
                         public std::enable_shared_from_this<ThreadPoolThread> {
 public:
  ThreadPoolThread(std::int32_t number, std::shared_ptr<ITimestampGenerator> clock, bool storeStatusChange)
      : _number(number), _clock(std::move(clock)), _storeStatusChange(storeStatusChange) {}
  ~ThreadPoolThread() override;

  // Call Setup first, then Start with an action that uses the returned run.
  std::shared_ptr<ThreadRun> Setup(std::string_view name, std::int32_t maxDurationMs, bool canBeClosedOnTimesUp);
  void Start(std::function<void()> action);
  // Called by the action at its very end.
  void Finish();

  // Stops the thread once it is idle. A running action is signaled through its ThreadRun.
  void Shutdown();
  // Joins the thread and returns true if it has stopped.
  bool TryJoin();
  void Detach();

  std::int32_t ThreadNumber() const override { return _number; }
  std::string CurrentActionName() const override;
  bool IsShutdown() const override;
  std::string ThreadName() const override;
  ThreadState State() const override;
  ThreadStatus Status() const override;
  double RunningTimeMilliseconds() const override;
  std::string LastDebugInfo() const override;
  bool IsWaitingForNetwork() const override;
  std::vector<ThreadStatusChange> StatusChangeHistory() const override;
  std::int32_t MaxDurationMs() const override { return _maxDurationMs; }
  bool CanBeClosedOnTimesUp() const override { return _canBeClosedOnTimesUp; }
  bool CheckDuration() const override { return _checkDuration; }
  void SetCheckDuration(bool check) override { _checkDuration = check; }

  void SetState(ThreadStatus threadStatus) override;

 private:
  void ThreadMethod();
  std::shared_ptr<ThreadRun> CurrentRun() const;

  const std::int32_t _number;
  const std::shared_ptr<ITimestampGenerator> _clock;
  const bool _storeStatusChange;
  std::atomic<std::int32_t> _maxDurationMs{0};
  std::atomic<bool> _canBeClosedOnTimesUp{false};
  std::atomic<bool> _checkDuration{false};

  mutable std::mutex _lock;  // guards the members below
  std::condition_variable _changed;
  std::string _actionName;
  std::shared_ptr<ThreadRun> _run;
  std::function<void()> _action;
  bool _isShutdown = false;
  ThreadState _state = ThreadState::Unstarted;
  std::thread _thread;

  mutable std::mutex _timeLock;  // acquired under a run's lock; take no other lock while holding it
  ThreadStatus _status = ThreadStatus::Unknown;
  std::optional<double> _runningSince;
  std::vector<ThreadStatusChange> _history;
};

}  // namespace Halvik
