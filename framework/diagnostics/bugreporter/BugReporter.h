#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "framework/core/ServiceLocator.h"

namespace Halvik::BugReporting {

enum class ScreenshotType { Portrait, Landscape };

// What the game supplies for bug reports.
class IBugReporterDataProvider {
 public:
  using BugData = std::vector<std::pair<std::string, std::string>>;

  // Facts about the player. The entry "token" authenticates the report and is not part of its text.
  virtual BugData GetBugData() = 0;
  virtual std::string ServerUrl() = 0;
  virtual ScreenshotType GetScreenshotType() = 0;
  virtual bool Enabled() = 0;

 protected:
  virtual ~IBugReporterDataProvider() = default;
};

struct BugReport {
  std::string Logs;
  std::string Reporter;
  std::string Title;
  std::string Description;
  int Priority = 0;
  std::string Token;
};

// Collects the logs and posts a report with them and the screenshot. Main thread only.
class BugReporter {
 public:
  static constexpr const char* SCREEN_FILE_NAME = "screenshot.png";
  static constexpr std::size_t LOGS_TO_READ = 2;

  BugReporter(ServiceLocator& core, std::function<std::string()> serverUrl);

  std::string CollectLogs() const;
  std::vector<std::string> GetLogs(std::size_t count) const;  // the newest log files, oldest first
  void SendBugReport(const BugReport& report, std::function<void(bool success)> onFinish) const;

 private:
  ServiceLocator& _core;
  const std::shared_ptr<ILogger> _logger;
  const std::function<std::string()> _serverUrl;
};

}  // namespace Halvik::BugReporting
