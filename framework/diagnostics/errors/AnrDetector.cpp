#include "framework/diagnostics/errors/AnrDetector.h"

#include "engine/base/Format.h"
#include "framework/core/files/FileStorageExtensions.h"

namespace Halvik::ErrorLogger {

std::shared_ptr<AnrDetector> AnrDetector::Create(ServiceLocator& core, std::shared_ptr<IErrorLogger> errorLogger,
                                                 std::shared_ptr<LogsReader> logsReader) {
  auto detector = std::make_shared<AnrDetector>(core, std::move(errorLogger), std::move(logsReader));
  detector->LogPreviousSession();
  detector->Watch(core, "halvik_AnrDetector", STEP_MS);
  core.EventsHub->Subscribe<TestAnrEvent>(detector.get());
  return detector;
}

AnrDetector::AnrDetector(const ServiceLocator& core, std::shared_ptr<IErrorLogger> errorLogger,
                         std::shared_ptr<LogsReader> logsReader)
    : _logger(core.Logger),
      _fileStorage(core.FileStorage),
      _errorLogger(std::move(errorLogger)),
      _logsReader(std::move(logsReader)),
      _markerPath(Format("{0}/{1}", DIR, core.UnixTimeProvider->GetUnixTimeSeconds())) {}

bool AnrDetector::OnStall(std::int64_t milliseconds) {
  constexpr std::int64_t AnrMilliseconds = 5000;
  if (milliseconds < AnrMilliseconds) return false;
  {
    // The flag is set before the check, so a frame either prevents the marker or waits for it and removes it.
    const std::scoped_lock lock(_markerLock);
    _mayHaveMarker = true;
    if (IsMainThreadAlive()) return false;
    MarkAnrState();
  }
  _logger->Info("possible ANR");
  return true;
}

void AnrDetector::OnAlive() {
  if (!_mayHaveMarker) return;
  const std::scoped_lock lock(_markerLock);
  _mayHaveMarker = false;
  if (_fileStorage && _fileStorage->FileExists(_markerPath)) _fileStorage->RemoveFile(_markerPath);
}

void AnrDetector::OnEvent(TestAnrEvent&) {
  const std::scoped_lock lock(_markerLock);
  MarkAnrState();
  LogPreviousSession();
}

void AnrDetector::MarkAnrState() {
  if (_fileStorage) SaveFile(*_fileStorage, _markerPath, _logsReader->GetLastLogs());
}

void AnrDetector::LogPreviousSession() {
  const std::string folder(DIR);
  if (!_fileStorage || !_errorLogger || !_fileStorage->DirectoryExists(folder)) return;
  for (const std::string& marker :
       _fileStorage->GetAllFilesInDirectory(folder, false).value_or(std::vector<std::string>())) {
    std::exception_ptr error;
    if (const auto logs = LoadFile(*_fileStorage, marker, error)) _errorLogger->SaveIssue("Halvik ANR", logs);
    _fileStorage->RemoveFile(marker);
  }
}

}  // namespace Halvik::ErrorLogger
