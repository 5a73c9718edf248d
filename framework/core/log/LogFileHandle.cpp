#include "framework/core/log/LogFileHandle.h"

#include <system_error>
#include <thread>

#include "engine/stepping/DeviceClock.h"
#include "framework/core/files/IFileStorage.h"
#include "framework/core/threads/IBackgroundWorker.h"
#include "framework/core/util/StringExtensions.h"

namespace Halvik {

namespace {
constexpr std::size_t MaxQueuedLines = 10'000;  // queue limit while the file cannot be opened
constexpr std::int32_t MsBetweenTries = 1000;
constexpr std::int32_t MsBetweenBatches = 20;
}  // namespace

LogFileHandle::LogFileHandle(std::string filePath, std::shared_ptr<IFileStorage> fileStorage)
    : _filePath(std::move(filePath)), _fileStorage(std::move(fileStorage)) {}

std::shared_ptr<LogFileHandle> LogFileHandle::Create(std::string filePath, IBackgroundWorker* backgroundWorker,
                                                     std::shared_ptr<IFileStorage> fileStorage) {
  std::shared_ptr<LogFileHandle> handle(new LogFileHandle(std::move(filePath), std::move(fileStorage)));
  if (backgroundWorker == nullptr) return handle;
  handle->_isThreadGone = false;
  const std::string name = "LogFileHandle " + handle->_filePath.substr(handle->_filePath.rfind('/') + 1);
  handle->_threadRun = backgroundWorker->TryExecuteOnBackgroundThread(
      [handle](IDispatcher&, IThreadRun& run) { handle->Run(run); }, name);
  if (!handle->_threadRun) handle->_isThreadGone = true;
  return handle;
}

void LogFileHandle::AddLog(std::string_view message) {
  {
    std::scoped_lock guard(_lock);
    _queue.emplace_back(message);
  }
  if (_isThreadGone) {
    WriteWaiting();
    return;
  }
  if (_isWriterAsleep.exchange(false)) _threadRun->Resume("new data");
}

void LogFileHandle::Run(IThreadRun& run) {
  // Waking a thread costs more than formatting a line, so after a batch the writer comes back by itself once.
  do {
    const bool isOpen = WriteWaiting();
    if (!run.Wait(isOpen ? MsBetweenBatches : MsBetweenTries, "collecting lines")) break;
  } while (SleepUntilNewData(run));
  _isThreadGone = true;
  WriteWaiting();
}

bool LogFileHandle::SleepUntilNewData(IThreadRun& run) {
  _isWriterAsleep = true;  // before the check, so that no line goes unnoticed
  const bool isRunning = HasWaiting() || run.Wait("waiting for new data");
  _isWriterAsleep = false;
  return isRunning;
}

void LogFileHandle::Shutdown() {
  if (_threadRun) _threadRun->Shutdown();
  _isThreadGone = true;
  while (_isWriting.exchange(true)) std::this_thread::yield();  // wait for the current writer
  if (HasWaiting()) WriteBatch();
  _isWriting = false;
  WriteWaiting();
}

bool LogFileHandle::HasWaiting() {
  std::scoped_lock guard(_lock);
  return !_queue.empty();
}

bool LogFileHandle::WriteWaiting() {
  // Check again after each batch: a line may have been queued during the write.
  while (HasWaiting() && !_isWriting.exchange(true)) {
    const bool isOpen = WriteBatch();
    _isWriting = false;
    if (!isOpen) return false;
  }
  return true;
}

bool LogFileHandle::WriteBatch() {
  if (!PrepareStream()) {
    std::scoped_lock guard(_lock);
    while (_queue.size() > MaxQueuedLines) _queue.pop_front();
    return false;
  }
  try {
    _fileStream->Write(TakeWaiting(), true);
  } catch (const std::system_error&) {
    // Ignored: reporting the failure would write to this log.
  }
  return true;
}

bool LogFileHandle::PrepareStream() {
  if (_fileStream) return true;
  // Logging a failure re-enters this function, so report it only once and throttle retries.
  const auto now = DeviceClock::Steady();
  if (_failedAt && now - *_failedAt < std::chrono::milliseconds(MsBetweenTries)) return false;
  const bool isFirstTry = !_failedAt;
  _failedAt = now;
  _fileStream = _fileStorage->GetFileStream(_filePath, FileMode::Append, FileAccess::Write, isFirstTry);
  return _fileStream != nullptr;
}

std::string LogFileHandle::TakeWaiting() {
  std::deque<std::string> lines;
  {
    std::scoped_lock guard(_lock);
    lines.swap(_queue);
  }
  std::string text;
  for (const std::string& line : lines) text += GetUTF8OnlyString(line);
  return text;
}

}  // namespace Halvik
