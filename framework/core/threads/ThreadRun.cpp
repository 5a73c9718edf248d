/*
 * Lets an action sleep until it is resumed, timed out or shut down, and reports each change of
 * status to its thread. Resume leaves a flag that the next sleep uses up, whereas a shutdown is
 * permanent and makes later waits return false at once.
 */
#include "framework/core/threads/ThreadRun.h"

#include "engine/base/Format.h"

namespace Halvik {

namespace {
// Cannot clash with a caller's timeout, as values below 1 never reach Sleep.
constexpr std::int32_t WithoutEnd = -1;
}

bool ThreadRun::Wait(std::string_view debugInfo) {
  std::unique_lock guard(_lock);
  _lastDebugInfo = "Wait() : " + std::string(debugInfo);
  return Sleep(guard, WithoutEnd);
}

bool ThreadRun::Wait(std::int32_t milliseconds, std::string_view debugInfo) {
  std::unique_lock guard(_lock);
  _lastDebugInfo = Format("{0}({1}) : {2}", "Wait", milliseconds, debugInfo);
  if (milliseconds >= 1) return Sleep(guard, milliseconds);
  _lastDebugInfo += " => neglected because of negative wait time";
  return !IsShutdown();
}

bool ThreadRun::Sleep(std::unique_lock<std::mutex>& guard, std::int32_t milliseconds) {
  if (IsShutdown()) {
    _lastDebugInfo += " => neglected because of shutdown";
    return false;
  }
  SetState(ThreadStatus::Waiting);
  auto isOver = [this] { return _isResumed || IsShutdown(); };
  if (milliseconds == WithoutEnd) {
    _changed.Wait(guard, isOver);
  } else {
    _changed.Wait(guard, isOver, std::chrono::milliseconds(milliseconds));
  }
  if (IsShutdown()) return false;
  // One wait uses up all earlier resumes: two Resume calls release a single Wait. A timeout
  // returns true as well, so callers cannot tell it from a resume.
  _isResumed = false;
  SetState(ThreadStatus::Running);
  return true;
}

void ThreadRun::Resume(std::string_view debugInfo) {
  std::scoped_lock guard(_lock);
  _lastDebugInfo = "Resume() : " + std::string(debugInfo);
  _isResumed = true;
  _changed.NotifyAll();
}

void ThreadRun::Shutdown() {
  // Stop is requested before the wake-up, so a woken action already sees the shutdown.
  _cancellation.request_stop();
  Resume("shutdown");
}

void ThreadRun::NetworkRequestWait() {
  std::scoped_lock guard(_lock);
  _isWaitingForNetwork = true;
  _lastDebugInfo = "NetworkRequestWait()";
  SetState(ThreadStatus::Waiting);
}
void ThreadRun::NetworkRequestResume() {
  std::scoped_lock guard(_lock);
  _isWaitingForNetwork = false;
  _lastDebugInfo = "NetworkRequestResume()";
  SetState(ThreadStatus::Running);
}

std::string ThreadRun::LastDebugInfo() const {
  std::scoped_lock guard(_lock);
  return _lastDebugInfo;
}
bool ThreadRun::IsWaitingForNetwork() const {
  std::scoped_lock guard(_lock);
  return _isWaitingForNetwork;
}

void ThreadRun::Finish() {
  // The lock lets a status report in progress end before the pointer is cleared.
  std::scoped_lock guard(_lock);
  _notifier = nullptr;
}

void ThreadRun::SetState(ThreadStatus status) {
  if (_notifier != nullptr) _notifier->SetState(status);
}

}  // namespace Halvik
