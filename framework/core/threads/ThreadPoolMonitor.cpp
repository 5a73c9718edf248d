/*
 * Watches the pool from a thread of its own and logs an error for actions that run too long. The
 * thread wakes once per check period, takes a snapshot of the busy threads and compares their
 * running time with their limit. Application quit or the destructor clears _isRunning under _lock
 * and wakes it, so it ends without sitting out the period.
 */
#include "framework/core/threads/ThreadPoolMonitor.h"

#include <pthread.h>

#include "engine/base/Format.h"
#include "engine/stepping/BackgroundWork.h"

namespace Halvik {

namespace {
constexpr std::int32_t DefaultLimitMs = 5000;
}  // namespace

ThreadPoolMonitor::ThreadPoolMonitor(const std::shared_ptr<ILogger>& logger,
                                     const std::shared_ptr<IApplicationController>& controller,
                                     std::shared_ptr<IThreadPoolInfo> threadPool, std::chrono::milliseconds checkPeriod)
    : _logger(logger->GetWrapper("THREAD_POOL_MONITOR")), _threadPool(std::move(threadPool)) {
  if (controller) {
    controller->AddOnApplicationQuit({this, &ThreadPoolMonitor::OnQuit});
    controller->AddOnApplicationPause({this, &ThreadPoolMonitor::DisableCurrentThreadsCheck});
    controller->AddOnApplicationFocus({this, &ThreadPoolMonitor::DisableCurrentThreadsCheck});
  }
  // Check can still be called directly in this mode, and the destructor finds no thread to join.
  if (BackgroundWork::IsStepped()) return;  // a jump of the clock would make actions look slow
  _thread = std::thread([this, checkPeriod] { Run(checkPeriod); });
  pthread_setname_np(_thread.native_handle(), "PoolMonitor");
}

ThreadPoolMonitor::~ThreadPoolMonitor() {
  OnQuit();
  if (_thread.joinable()) _thread.join();
}

void ThreadPoolMonitor::Run(std::chrono::milliseconds checkPeriod) {
  _logger->Info("starting...");
  std::unique_lock guard(_lock);
  // The wait yields false when the period passes, which leads to a check, and true once the
  // monitor is stopped. Check runs unlocked so that OnQuit need not wait for it.
  while (!_changed.wait_for(guard, checkPeriod, [this] { return !_isRunning; })) {
    guard.unlock();
    Check();
    guard.lock();
  }
}

void ThreadPoolMonitor::Check() {
  IThreadPoolInfo::Threads free, inUse;
  _threadPool->GetThreadsInfo(free, inUse);
  for (const auto& thread : inUse) {
    if (thread->Status() != ThreadStatus::Running || !thread->CheckDuration()) continue;
    const std::int32_t limit = thread->MaxDurationMs() < 1 ? DefaultLimitMs : thread->MaxDurationMs();
    // Running time restarts after each wait, so the limit applies to one unbroken stretch. An
    // action that stays over it is reported again at each check.
    if (thread->RunningTimeMilliseconds() < limit) continue;
    _logger->Error(Format("thread name: \"{0}\" is running for over {1} [ms]", thread->CurrentActionName(), limit),
                   {thread->LastDebugInfo()});
  }
}

void ThreadPoolMonitor::OnQuit() {
  std::scoped_lock guard(_lock);
  _isRunning = false;
  _changed.notify_one();
}

// The argument is ignored: entering and leaving a pause are treated alike.
void ThreadPoolMonitor::DisableCurrentThreadsCheck(bool) {
  IThreadPoolInfo::Threads free, inUse;
  _threadPool->GetThreadsInfo(free, inUse);
  for (const auto& thread : inUse) thread->SetCheckDuration(false);
}

}  // namespace Halvik
