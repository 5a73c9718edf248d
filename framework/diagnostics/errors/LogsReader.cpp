/*
 * Loads the lines already in the current log, then subscribes to new entries, and cuts excerpts
 * from the newest end.
 */
#include "framework/diagnostics/errors/LogsReader.h"

namespace Halvik::ErrorLogger {

LogsReader::LogsReader(const ServiceLocator& core, std::int32_t maxLogSizeBytes)
    : _maxLogSizeBytes(static_cast<std::size_t>(std::max(0, maxLogSizeBytes))) {
  const std::string log = core.LogReader ? core.LogReader->ReadCurrent().value_or("") : "";
  for (std::size_t start = 0, end = 0; start < log.size(); start = end + 1) {
    end = std::min(log.find_first_of("\r\n", start), log.size());
    // Skips blank lines and the empty piece between \r and \n.
    if (end > start) _logs.Push(log.substr(start, end - start) + "\n");
  }
  core.Logger->LogAdded.Subscribe(this, &LogsReader::OnLogAdded);
}

std::string LogsReader::GetLastLogs() const {
  std::string excerpt;
  _logs.ForEachReversed([&](const std::string& entry) {
    // Ends the walk at the first entry that does not fit: with a limit of 10, sizes 4, 5 and 3
    // from the newest on give 9 bytes.
    if (excerpt.size() + entry.size() > _maxLogSizeBytes) return false;
    excerpt.insert(0, entry);
    return true;
  });
  return excerpt;
}

}  // namespace Halvik::ErrorLogger
