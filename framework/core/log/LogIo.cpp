/*
 * Names the log file of this run after the start-up time and passes new lines to a LogFileHandle,
 * while reading, listing and removal go straight to the file storage. The cleaner works on top of
 * the manager interface: it lists the files, sets the current one aside and removes the oldest of
 * the rest.
 */
#include "framework/core/log/LogIo.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "framework/core/files/IFileStorage.h"
#include "framework/core/log/LogFileHandle.h"

namespace Halvik {

namespace {
constexpr std::string_view Folder = "halvik/logs";
}

LogIo::LogIo(std::shared_ptr<IFileStorage> fileStorage, const std::shared_ptr<IUnixTimeProvider>& unixTimeProvider,
             const std::shared_ptr<IBackgroundWorker>& backgroundWorker)
    : _fileStorage(std::move(fileStorage)),
      _currentLogPath(Format("{0}/{1}.log", Folder, unixTimeProvider->GetUnixTimeSeconds())),
      _current(LogFileHandle::Create(_currentLogPath, backgroundWorker.get(), _fileStorage)) {}

void LogIo::Write(std::string_view message) {
  _current->AddLog(message);
}
void LogIo::Shutdown() {
  _current->Shutdown();
}

std::optional<std::string> LogIo::Read(const std::string& logFilePath) {
  auto stream = _fileStorage->GetFileStream(logFilePath, FileMode::OpenOrCreate, FileAccess::ReadWrite);
  return stream ? stream->ReadString() : std::nullopt;
}

std::vector<std::string> LogIo::GetLogFilePaths() const {
  return _fileStorage->GetAllFilesInDirectory(std::string(Folder), false).value_or(std::vector<std::string>());
}

// The current file is refused before the storage is asked, as its handle may still be writing to
// it.
bool LogIo::RemoveLogFile(const std::string& logFilePath) {
  return logFilePath != _currentLogPath && _fileStorage->RemoveFile(logFilePath);
}

std::int32_t LogFilesCleaner::CleanUp(std::int32_t keepLogsAmount) {
  if (!_logFilesManager) return 0;
  // File names are timestamps of equal length, so they sort chronologically.
  std::vector<std::string> paths = _logFilesManager->GetLogFilePaths();
  // Taken out first, so that the current file does not use up one of the places to keep.
  std::erase(paths, _logFilesManager->CurrentLogPath());
  std::ranges::sort(paths);
  // A negative amount counts as 0. With 5 old files and 2 to keep, the list shrinks to the 3
  // oldest; with 10 to keep, kept is 5 and nothing is removed.
  const std::size_t kept = std::min(paths.size(), static_cast<std::size_t>(std::max(keepLogsAmount, 0)));
  paths.resize(paths.size() - kept);
  // The predicate does the removal, so a file that could not be removed is not counted.
  return std::ranges::count_if(paths, [&](const std::string& path) { return _logFilesManager->RemoveLogFile(path); });
}

}  // namespace Halvik
