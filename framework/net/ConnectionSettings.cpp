/*
 * Loads the connection options and resolves the addresses of the currently selected server. Get
 * reads the settings resource and may redirect its servers to the address given at start-up.
 * NetworkSettings keeps the selected server type, asks its provider for it when needed, and looks
 * up the matching entry for each address request. Absent settings and unknown server types lead to
 * empty addresses instead of exceptions.
 */
#include "framework/net/ConnectionSettings.h"

#include <algorithm>

#include "engine/app/Resources.h"
#include "engine/base/Enum.h"
#include "engine/base/Type.h"
#include "framework/core/Services.h"
#include "framework/core/device/DeviceInfo.h"
#include "framework/core/engine/StartOptions.h"

namespace Halvik {

ENUM(LogLevel, All, Information, Warning, Error, Exception, None);

TYPE(WebClientLoggingOptions, void) {
  Member("IgnoreTruncateInEditor", &WebClientLoggingOptions::IgnoreTruncateInEditor);
  Member("IgnoreTruncateInDevBuilds", &WebClientLoggingOptions::IgnoreTruncateInDevBuilds);
  Member("TruncateSendMessageLength", &WebClientLoggingOptions::TruncateSendMessageLength);
  Member("TruncateReceiveMessageLength", &WebClientLoggingOptions::TruncateReceiveMessageLength);
  Member("EditorLogLevel", &WebClientLoggingOptions::EditorLogLevel);
  Member("DevelopmentLogLevel", &WebClientLoggingOptions::DevelopmentLogLevel);
  Member("ProductionLogLevel", &WebClientLoggingOptions::ProductionLogLevel);
  Member("LogToHalvikFile", &WebClientLoggingOptions::LogToHalvikFile);
}

TYPE(WebClientConfig, void) {
  Member("ConnectionTimeoutSec", &WebClientConfig::ConnectionTimeoutSec);
  Member("TimeoutSec", &WebClientConfig::TimeoutSec);
  Member("SendMessageError", &WebClientConfig::SendMessageError);
  Member("LoggingOptions", &WebClientConfig::LoggingOptions);
}

TYPE_AS(NetworkConfigurationType, ConnectionSettings::NetworkConfiguration, void) {
  Member("Type", &ConnectionSettings::NetworkConfiguration::Type);
  Member("WebService", &ConnectionSettings::NetworkConfiguration::WebService);
  Member("Http", &ConnectionSettings::NetworkConfiguration::Http);
}

TYPE(ConnectionSettings, void) {
  Member("WebClientConfig", &ConnectionSettings::WebClientConfig);
  Member("Servers", &ConnectionSettings::Servers);
  Member("StopCommunicationOnPause", &ConnectionSettings::StopCommunicationOnPause);
  Member("SendRequestBeforeEstablishingConnection", &ConnectionSettings::SendRequestBeforeEstablishingConnection);
}

// The production check comes first, so the editor level applies only when the build is not a
// production one.
LogLevel WebClientLoggingOptions::GetLogLevel() const {
  if (DeviceInfo::IsProdBuild()) return ProductionLogLevel;
  return DeviceInfo::IsEngineEditor() ? EditorLogLevel : DevelopmentLogLevel;
}

std::shared_ptr<ConnectionSettings> ConnectionSettings::Get() {
  const auto loaded = Resources::Load<ConnectionSettings>(ResourcePath);
  if (!loaded) {
    Services::Log()->Error("cannot get ConnectionSettings from: " + std::string(ResourcePath));
    return nullptr;
  }
  // The replacement below changes this copy and leaves the loaded object as it was.
  auto settings = std::make_shared<ConnectionSettings>(*loaded);
  const std::string& address = StartOptions::Get("server");
  if (address.empty()) return settings;
  for (NetworkConfiguration& server : settings->Servers) {
    server.WebService = "ws://" + address + "/";
    server.Http = "http://" + address + "/";
  }
  return settings;
}

const ConnectionSettings::NetworkConfiguration* ConnectionSettings::GetServerConfiguration(
    const std::string& serverType) const {
  // The first entry with this type wins. The returned pointer refers into Servers and is valid
  // only while that vector is unchanged.
  auto found = std::ranges::find(Servers, serverType, &NetworkConfiguration::Type);
  if (found != Servers.end()) return &*found;
  Services::Log()->Error("unknown server type " + serverType + " when getting server config");
  return nullptr;
}

NetworkSettings::NetworkSettings(std::shared_ptr<const ConnectionSettings> settings,
                                 std::function<std::string()> serverTypeProvider)
    : _serverTypeProvider(std::move(serverTypeProvider)), _settings(std::move(settings)) {
  // Virtual dispatch does not reach a derived class during construction; the qualified call makes
  // it plain that this class's Reset runs.
  NetworkSettings::Reset();
}

void NetworkSettings::Reset() {
  // Without a provider the type stays empty.
  _currentServerType = _serverTypeProvider ? _serverTypeProvider() : "";
  Services::Log()->Info("server type: " + _currentServerType);
}

const ConnectionSettings::NetworkConfiguration* NetworkSettings::Current() {
  // An empty type makes each lookup ask the provider again, so a type that becomes known after
  // construction is still picked up. Once it is not empty, it is kept until Reset is called.
  if (_currentServerType.empty()) Reset();
  return _settings ? _settings->GetServerConfiguration(_currentServerType) : nullptr;
}

std::string NetworkSettings::GetWebSocketsUrl() {
  // Null covers both absent settings and an unknown type; either way the caller gets an empty
  // string.
  const auto* server = Current();
  return server == nullptr ? "" : server->WebService;
}

std::string NetworkSettings::GetHttpUrl() {
  const auto* server = Current();
  return server == nullptr ? "" : server->Http;
}

bool NetworkSettings::SendRequestBeforeEstablishingConnection() const {
  return _settings && _settings->SendRequestBeforeEstablishingConnection;
}

}  // namespace Halvik
