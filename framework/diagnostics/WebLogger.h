#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "framework/core/ILogger.h"

namespace Halvik {

class HttpClient;

// Sends the log to a collector as it grows: first what this run has written so far, then new lines, once a second at
// most.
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
