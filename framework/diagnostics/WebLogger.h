#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "framework/core/ILogger.h"

namespace Halvik {

class HttpClient;

// Streams the log to a collector: first the existing content, then new lines at most once a second.
class WebLogger : public Component {
 public:
  WebLogger();
  ~WebLogger() override;

  void Setup(std::string uri, std::string projectName);

 protected:
  void Awake() override;
  void Update() override;
  void OnDestroy() override;

 private:
  friend struct WebLoggerType;
  Sequence Send(std::string logs);

  std::string _uri;
  std::string _projectName;
  std::shared_ptr<ILogger> _logger;
  std::unique_ptr<HttpClient> _client;
  double _lastSentTimestamp = 0;
  bool _hasFailed = false;
};

}  // namespace Halvik
