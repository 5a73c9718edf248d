#include "framework/diagnostics/WebLogger.h"

#include "engine/base/Type.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/util/threading/ConcurrentQueue.h"
#include "framework/net/HttpClient.h"

namespace Halvik {

TYPE(WebLogger, Component) {
  Field("_uri", &WebLogger::_uri);
  Field("_projectName", &WebLogger::_projectName);
}

namespace {

constexpr double SecondsBetweenUploads = 1;

struct WaitingLines : Tracked {
  ConcurrentQueue<std::string> Queue;

  void Add(LogData& data) {
    if (!data.Message.empty()) Queue.Enqueue(data.Message);
  }
};

// Never destroyed, because other threads may be logging while the component is destroyed.
WaitingLines& Lines() {
  static auto& lines = *new WaitingLines;
  return lines;
}

}  // namespace

WebLogger::WebLogger() = default;
WebLogger::~WebLogger() = default;

void WebLogger::Setup(std::string uri, std::string projectName) {
  _uri = std::move(uri);
  _projectName = std::move(projectName);
}

void WebLogger::Awake() {
  ServiceLocator& services = *Services::Core();
  _lastSentTimestamp = services.TimestampGenerator->GetSecondsFromStartup();
  if (_uri.empty()) {
    services.Logger->Error("WebLogger uri is empty");
    return;
  }
  _logger = LoggerFor("WEB_LOGGER");
  _client = std::make_unique<HttpClient>(services.Dispatcher);
  std::string written = services.LogReader->ReadCurrent().value_or("");
  if (!written.empty()) Lines().Queue.Enqueue(std::move(written));
  services.Logger->LogAdded.Subscribe(&Lines(), &WaitingLines::Add);
}

void WebLogger::Update() {
  const double now = Services::Core()->TimestampGenerator->GetSecondsFromStartup();
  if (!_client || now - _lastSentTimestamp < SecondsBetweenUploads) return;
  std::string logs;
  while (const auto line = Lines().Queue.TryDequeue()) logs += *line + "\n";
  if (logs.empty()) return;
  _lastSentTimestamp = now;
  StartSequence(Send(std::move(logs)));
}

void WebLogger::OnDestroy() {
  if (_client) Services::Core()->Logger->LogAdded.Unsubscribe(&Lines(), &WaitingLines::Add);
}

Sequence WebLogger::Send(std::string logs) {
  HttpRequest request;
  request.Url = _uri;
  request.Form = {{"project_name", _projectName}, {"logs", std::move(logs)}};
  const HttpCall call = _client->Send(std::move(request));
  const HttpResponse response = co_await call.Response;
  // Log only the first of consecutive failures. Each error line triggers another upload, which would loop forever.
  if (!response.IsSuccess() && !_hasFailed) _logger->Error(response.Error);
  _hasFailed = !response.IsSuccess();
}

}  // namespace Halvik
