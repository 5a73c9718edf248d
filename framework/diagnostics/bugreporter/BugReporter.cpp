#include "framework/diagnostics/bugreporter/BugReporter.h"

#include <algorithm>

#include "framework/core/files/FileStorageExtensions.h"
#include "framework/core/util/Packer.h"
#include "framework/net/HttpClient.h"

namespace Halvik::BugReporting {

BugReporter::BugReporter(ServiceLocator& core, std::function<std::string()> serverUrl)
    : _core(core), _logger(core.Logger->GetWrapper("BUG_REPORTER")), _serverUrl(std::move(serverUrl)) {}

std::vector<std::string> BugReporter::GetLogs(std::size_t count) const {
  std::vector<std::string> logs;
  if (!_core.LogReader) return logs;
  std::vector<std::string> paths = _core.LogReader->GetLogFilePaths();
  std::ranges::sort(paths);  // they are named after their start time
  for (std::size_t index = paths.size() - std::min(count, paths.size()); index < paths.size(); ++index) {
    if (auto text = _core.LogReader->Read(paths[index])) logs.push_back(std::move(*text));
  }
  return logs;
}

std::string BugReporter::CollectLogs() const {
  std::string text;
  for (const std::string& log : GetLogs(LOGS_TO_READ)) {
    text += "----------------------- NEXT LOG -----------------------\n" + log + "\n";
  }
  return text;
}

void BugReporter::SendBugReport(const BugReport& report, std::function<void(bool)> onFinish) const {
  HttpRequest request{.Url = _serverUrl()};
  request.Parts = {{"reporter", report.Reporter}, {"title", report.Title}, {"description", report.Description}};
  if (report.Priority > 0) request.Parts.push_back({"priority", std::to_string(report.Priority)});
  request.Parts.push_back({"files", Packer::CreateZip("log.txt", report.Logs), "log_data.zip", "application/zip"});
  if (_core.FileStorage && _core.FileStorage->FileExists(SCREEN_FILE_NAME)) {
    if (const auto png = LoadFile(*_core.FileStorage, SCREEN_FILE_NAME)) {
      request.Parts.push_back(
          {"files", {reinterpret_cast<const char*>(png->data()), png->size()}, SCREEN_FILE_NAME, "image/png"});
    }
  }
  if (!report.Token.empty()) request.Parts.push_back({"token", report.Token});
  request.HasSecrets = !report.Token.empty();

  _logger->Info("sending bug request: " + request.Url);
  HttpClient::Shared()
      .Send(std::move(request))
      .Response.Then([logger = _logger, onFinish](const HttpResponse& response) {
        logger->Info(response.IsSuccess() ? "Bug report sent" : "Error sending bug report");
        if (!response.IsSuccess()) logger->Exception(std::make_exception_ptr(std::runtime_error(response.Error)));
        onFinish(response.IsSuccess());
      });
}

}  // namespace Halvik::BugReporting
