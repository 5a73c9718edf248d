#pragma once

#include <atomic>
#include <chrono>
#include <deque>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

class IBackgroundWorker;
class IFileStorage;
class IFileStream;
class IThreadRun;

// Writes a log file from a pool thread so that logging never blocks on the disk. After that thread has stopped, lines
// are written synchronously.
class LogFileHandle : public std::enable_shared_from_this<LogFileHandle> {
 public:
  static std::shared_ptr<LogFileHandle> Create(std::string filePath, IBackgroundWorker* backgroundWorker,
                                               std::shared_ptr<IFileStorage> fileStorage);

  void AddLog(std::string_view message);
  // Flushes the queued lines.
  void Shutdown();

 private:
  LogFileHandle(std::string filePath, std::shared_ptr<IFileStorage> fileStorage);

  void Run(IThreadRun& run);
  bool HasWaiting();
  bool SleepUntilNewData(IThreadRun& run);  // returns false once the run is shut down
  bool WriteWaiting();                      // returns false if the file cannot be opened
  bool WriteBatch();                        // false when the file cannot be opened
  bool PrepareStream();
  std::string TakeWaiting();

  const std::string _filePath;
  const std::shared_ptr<IFileStorage> _fileStorage;
  std::shared_ptr<IThreadRun> _threadRun;

  std::mutex _lock;
  std::deque<std::string> _queue;

  // Only one thread writes at a time; the others just queue their lines.
  std::atomic<bool> _isWriting{false};
  std::atomic<bool> _isWriterAsleep{false};
  std::atomic<bool> _isThreadGone{true};
  std::shared_ptr<IFileStream> _fileStream;
  std::optional<std::chrono::steady_clock::time_point> _failedAt;
};

}  // namespace Halvik
