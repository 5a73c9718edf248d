#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/ICustomService.h"
#include "framework/core/ILogger.h"
#include "framework/net/HalvikLogFileOutput.h"

namespace Halvik {

struct WebClientLoggingOptions {
  bool IgnoreTruncateInEditor = true;
  bool IgnoreTruncateInDevBuilds = true;
  std::int32_t TruncateSendMessageLength = -1;  // -1 disables truncation
  std::int32_t TruncateReceiveMessageLength = -1;

  // The log of the socket itself: connecting, encryption, pings and the reason of its end.
  LogLevel EditorLogLevel = LogLevel::All;
  LogLevel DevelopmentLogLevel = LogLevel::Warning;
  LogLevel ProductionLogLevel = LogLevel::Error;
  bool LogToHalvikFile = true;

  // Returns the level for this build.
  LogLevel GetLogLevel() const;
};

struct WebClientConfig {
  static constexpr std::int32_t PING_FREQUENCY_SECONDS = 30;
  static constexpr std::int32_t PING_CLOSE_AFTER_NO_MESSAGE_SECONDS = 30;  // counted from the ping

  std::int32_t ConnectionTimeoutSec = 10;
  std::int32_t TimeoutSec = 10;   // default response timeout
  bool SendMessageError = false;  // sending while disconnected restarts the connection
  WebClientLoggingOptions LoggingOptions;
};

// The servers and connection options of this build.
struct ConnectionSettings {
  static constexpr std::string_view ResourcePath = "Halvik/ConnectionSettings";

  struct NetworkConfiguration {
    std::string Type;        // "dev", "prod"
    std::string WebService;  // WebSocket URL
    std::string Http;        // base address; paths are appended to it
  };

  Halvik::WebClientConfig WebClientConfig;
  std::vector<NetworkConfiguration> Servers;
  bool StopCommunicationOnPause = true;
  bool SendRequestBeforeEstablishingConnection = false;

  // Loads the build's settings file. The "server" start option replaces the address of every server. Logs an error and
  // returns null if the file is missing.
  static std::shared_ptr<ConnectionSettings> Get();

  const NetworkConfiguration* GetServerConfiguration(const std::string& serverType) const;
};

class INetworkSettingsProvider : public ICustomService {
 public:
  // Returns an empty string if the server is not configured.
  virtual std::string GetWebSocketsUrl() = 0;
  virtual std::string GetHttpUrl() = 0;
  // Queries the selected server type again.
  virtual void Reset() = 0;
  virtual bool SendRequestBeforeEstablishingConnection() const = 0;
};

class NetworkSettings : public INetworkSettingsProvider {
 public:
  NetworkSettings(std::shared_ptr<const ConnectionSettings> settings, std::function<std::string()> serverTypeProvider);

  std::string GetWebSocketsUrl() override;
  std::string GetHttpUrl() override;
  void Reset() override;
  bool SendRequestBeforeEstablishingConnection() const override;

 private:
  const ConnectionSettings::NetworkConfiguration* Current();

  std::string _currentServerType;
  std::function<std::string()> _serverTypeProvider;
  std::shared_ptr<const ConnectionSettings> _settings;
};

}  // namespace Halvik
