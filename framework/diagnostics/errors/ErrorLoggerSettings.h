/*
 * Holds the tunable values of error reporting, with defaults that apply without an asset.
 * ErrorLoggerInitializer reads the size limit, the call stack texts and the detector switches, and
 * passes the whole object to the message rules.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "framework/diagnostics/errors/ICrashService.h"

namespace Halvik::ErrorLogger {

struct ErrorLoggerSettings {
  // Replaces what varies in a message, so that its occurrences are recognised as one error.
  struct ClearRegex {
    std::string Pattern;
    std::string Replacement;
    std::int32_t ExecuteMultipleTimes = 1;
    std::string Info;  // a note for developers
  };

  static std::vector<std::string> GetDefaultIgnoredErrors();
  static std::vector<std::string> GetDefaultMessagesWithAssetBundles();
  static void Configure(CrashServiceOptions& options);

  // Limits the log excerpt of a report; only whole entries are taken, so it may be shorter. Zero
  // or less leaves the excerpt empty.
  std::int32_t ErrorLogMaxSizeBytes = 16384;
  bool LogSameErrorsInSingleSessionV2 = false;
  bool ClearNumberInMessageCrc = true;
  bool AddNumbersAsTags = false;
  std::vector<std::string> IgnoredErrors = GetDefaultIgnoredErrors();
  std::vector<std::string> MessagesWithAssetBundles = GetDefaultMessagesWithAssetBundles();
  std::vector<ClearRegex> ClearRegexes;
  std::vector<std::string> ErrorsToHideCallStack = {"ExecutionEngineException: Couldn't create thread",
                                                    "OutOfMemoryException: Out of memory"};
  bool AnrDetectorEnabled = false;
  bool FreezeDetectorEnabled = false;
};

}  // namespace Halvik::ErrorLogger
