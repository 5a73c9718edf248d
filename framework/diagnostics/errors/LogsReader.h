#pragma once

#include <string>

#include "framework/core/ServiceLocator.h"
#include "framework/core/util/threading/ConcurrentCircularBuffer.h"

namespace Halvik::ErrorLogger {

// Keeps the most recent log entries, to attach them to reports. Thread-safe.
class LogsReader : public Tracked {
 public:
  LogsReader(const ServiceLocator& core, std::int32_t maxLogSizeBytes);

  // Returns the newest whole entries that fit the size limit, oldest first.
  std::string GetLastLogs() const;

 private:
  static constexpr std::int32_t Capacity = 128;

  void OnLogAdded(LogData& entry) { _logs.Push(entry.Message); }

  const std::size_t _maxLogSizeBytes;
  ConcurrentCircularBuffer<std::string> _logs{Capacity};
};

}  // namespace Halvik::ErrorLogger
