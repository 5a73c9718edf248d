#pragma once

#include <memory>
#include <mutex>
#include <optional>

#include "framework/core/ILogger.h"
#include "framework/core/util/Regex.h"
#include "framework/core/util/threading/ConcurrentHashSet.h"
#include "framework/diagnostics/errors/ErrorLoggerSettings.h"

namespace Halvik::ErrorLogger {

struct VerifiedMessage {
  std::string Cleared;  // without the time, the level and what the cleaning rules remove
  std::string Crc;
  std::vector<std::string> Numbers;  // only if they are wanted as tags
};

// Decides which messages are reported. Thread-safe. It logs only at the Info level, which is never reported.
class VerificationUtils {
 public:
  VerificationUtils(std::shared_ptr<ILogger> logger, ErrorLoggerSettings settings);

  // Returns nullopt if the message is empty or ignored, or has already been reported.
  std::optional<VerifiedMessage> ShouldSendMessage(const std::string& message);
  bool IsErrorNeglected(const std::string& message) const;
  // An empty list changes nothing.
  void SetIgnoredErrors(std::vector<std::string> errors);

  std::string ClearMessage(std::string message) const;
  std::string CalculateCrc(std::string message, std::vector<std::string>& numbers) const;

 private:
  bool IsIgnored(const std::string& message) const;

  const std::shared_ptr<ILogger> _logger;
  const ErrorLoggerSettings _settings;
  std::vector<std::pair<Regex, ErrorLoggerSettings::ClearRegex>> _rules;
  mutable std::mutex _ignoredLock;
  std::vector<std::string> _ignored;
  ConcurrentHashSet<std::string> _savedCrc;

  // Members rather than statics: a pool thread may still report while the process exits.
  const Regex _timeRegex{R"(^\[-*\d+\.*\,*\d*\]\s+)"};
  const Regex _priorityRegex{R"(\[WARNING\]|\[ERROR\]|\[EXCEPTION\])"};
  const Regex _numbersRegex{R"(\d+)"};
  const Regex _methodPostfixRegex{"m__.+"};
  const Regex _assetBundle{R"((?<![a-zA-Z0-9_\-\.])[a-zA-Z0-9_\-\.]+\.bundle)"};  // linear in a long word
};

}  // namespace Halvik::ErrorLogger
