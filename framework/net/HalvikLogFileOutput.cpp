/*
 * Passes socket log entries that reach the chosen level to the logger's file output, under a
 * common prefix.
 */
#include "framework/net/HalvikLogFileOutput.h"

#include <string>

#include "framework/core/log/Logger.h"

namespace Halvik {

namespace {

Priority PriorityOf(LogLevel level) {
  if (level == LogLevel::Warning) return Priority::Warning;
  return level == LogLevel::Error || level == LogLevel::Exception ? Priority::Error : Priority::Info;
}

}  // namespace

HalvikLogFileOutput::HalvikLogFileOutput(const std::shared_ptr<Logger>& logger, LogLevel level)
    : _logger(logger), _level(level) {}

void HalvikLogFileOutput::Write(LogLevel level, std::string_view entry) const {
  if (!IsKept(level)) return;
  // The logger is held weakly, so entries that arrive after its destruction are dropped.
  if (const auto logger = _logger.lock()) {
    logger->PrintMessageToFileOnly(PriorityOf(level), "[WEB_SOCKET] " + std::string(entry));
  }
}

}  // namespace Halvik
