/*
 * Describes the settings to the engine's type system and supplies the default texts and the crash
 * service options that depend on the build. The default lists initialize the fields of each new
 * settings object, which is also what applies when no asset is loaded.
 */
#include "framework/diagnostics/errors/ErrorLoggerSettings.h"

#include "engine/base/Type.h"
#include "framework/core/device/DeviceInfo.h"

namespace Halvik::ErrorLogger {

ENUM(CrashEventLevel, Debug, Info, Warning, Error, Fatal);

TYPE_AS(ClearRegexType, ErrorLoggerSettings::ClearRegex, void) {
  using Rule = ErrorLoggerSettings::ClearRegex;
  Member("Pattern", &Rule::Pattern);
  Member("Replacement", &Rule::Replacement);
  Member("ExecuteMultipleTimes", &Rule::ExecuteMultipleTimes);
  Member("Info", &Rule::Info);
}

// Lists every field of the struct; one added there needs a line here too.
TYPE(ErrorLoggerSettings, void) {
  Member("ErrorLogMaxSizeBytes", &ErrorLoggerSettings::ErrorLogMaxSizeBytes);
  Member("LogSameErrorsInSingleSessionV2", &ErrorLoggerSettings::LogSameErrorsInSingleSessionV2);
  Member("ClearNumberInMessageCrc", &ErrorLoggerSettings::ClearNumberInMessageCrc);
  Member("AddNumbersAsTags", &ErrorLoggerSettings::AddNumbersAsTags);
  Member("IgnoredErrors", &ErrorLoggerSettings::IgnoredErrors);
  Member("MessagesWithAssetBundles", &ErrorLoggerSettings::MessagesWithAssetBundles);
  Member("ClearRegexes", &ErrorLoggerSettings::ClearRegexes);
  Member("ErrorsToHideCallStack", &ErrorLoggerSettings::ErrorsToHideCallStack);
  Member("AnrDetectorEnabled", &ErrorLoggerSettings::AnrDetectorEnabled);
  Member("FreezeDetectorEnabled", &ErrorLoggerSettings::FreezeDetectorEnabled);
}

std::vector<std::string> ErrorLoggerSettings::GetDefaultIgnoredErrors() {
  // Adjacent literals join, so the tile size text is one entry over two lines and the list has
  // seven. A comma between them would make two fragments.
  return {"Max Tweens reached: capacity has automatically been increased",
          "Internal: JobTempAlloc has allocations that are more than 4 frames old",
          "To Debug, enable the define: TLA_DEBUG_STACK_LEAK in ThreadsafeLinearAllocator.cpp",
          "The tile size will be increased. To remove the limit on the number of tiles, convert the Sprite to an "
          "Advanced texture",
          "Network is unreachable",
          "Could not resolve host",
          "AsyncUploadManager: Failed to close file archive:/CAB"};
}

std::vector<std::string> ErrorLoggerSettings::GetDefaultMessagesWithAssetBundles() {
  return {"because another AssetBundle with the same files is already loaded",
          "FileNotFoundException: Could not find file"};
}

void ErrorLoggerSettings::Configure(CrashServiceOptions& options) {
  // A production build gets no debug mode and "prod", a PTR build no debug mode and "ptr", others
  // debug mode and "dev". Production is tested first and wins if both hold.
  options.Debug = !DeviceInfo::IsProdBuild() && !DeviceInfo::IsPTR();
  options.Environment = DeviceInfo::IsProdBuild() ? "prod" : DeviceInfo::IsPTR() ? "ptr" : "dev";
}

}  // namespace Halvik::ErrorLogger
