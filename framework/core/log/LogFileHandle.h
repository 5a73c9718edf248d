#pragma once

#include <atomic>
#include <chrono>
#include <deque>
#include <memory>
#include <mutex>
#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

class IBackgroundWorker;
class IFileStorage;
class IFileStream;
class IThreadRun;

// Writes one log file from a thread of the pool, so that logging never waits for the disk. Once that thread has ended,
// at the latest when the application quits, lines are written by whoever logs them.
class LogFileHandle : public std::enable_shared_from_this<LogFileHandle> {
 public:
  static std::shared_ptr<LogFileHandle> Create(std::string filePath, IBackgroundWorker* backgroundWorker,
                                               std::shared_ptr<IFileStorage> fileStorage);

  void AddLog(std::string_view message);
  // Writes out what is left.
  void Shutdown();

 private:
  LogFileHandle(std::string filePath, std::shared_ptr<IFileStorage> fileStorage);

  void Run(IThreadRun& run);
  bool HasWaiting();
  void WriteWaiting();
  bool WriteBatch();  // false when the file cannot be opened
  bool PrepareStream();
  std::string TakeWaiting();

  const std::string _filePath;
  const std::shared_ptr<IFileStorage> _fileStorage;
  std::shared_ptr<IThreadRun> _threadRun;

  std::mutex _lock;
  std::deque<std::string> _queue;

  // One thread writes at a time; the others leave their lines to it.
  std::atomic<bool> _isWriting{false};
  std::atomic<bool> _isThreadGone{true};
  std::shared_ptr<IFileStream> _fileStream;
  std::optional<std::chrono::steady_clock::time_point> _failedAt;
};

}  // namespace Halvik
