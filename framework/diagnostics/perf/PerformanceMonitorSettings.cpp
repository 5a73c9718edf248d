#include "framework/diagnostics/perf/PerformanceMonitorSettings.h"

#include "engine/app/Resources.h"
#include "engine/base/Type.h"
#include "framework/core/Services.h"

namespace Halvik::PerformanceMonitoring {

ENUM(ApiType, WebClient, EngineWebRequest);

TYPE(PerformanceMonitorSettings, void) {
  using Settings = PerformanceMonitorSettings;
  Member("_serverUrl", &Settings::ServerUrl);
  Member("_pingUrl", &Settings::PingUrl);
  Member("_enableRecorders", &Settings::EnabledRecorders);
  Member("_collectPeriodSeconds", &Settings::CollectPeriodSeconds);
  Member("_maxSessionsToKeep", &Settings::MaxSessionsToKeep);
  Member("_automaticSendSessionData", &Settings::AutomaticSendSessionData);
  Member("_automaticSendSessionDataInEditor", &Settings::AutomaticSendSessionDataInEditor);
  Member("_sendDataDelaySeconds", &Settings::SendDataDelaySeconds);
  Member("_removeDataOnEveryNetworkError", &Settings::RemoveDataOnEveryNetworkError);
  Member("_api", &Settings::Api);
  Member("_logInEditor", &Settings::LogInEditor);
  Member("_logInProd", &Settings::LogInProd);
  Member("_logInDev", &Settings::LogInDev);
  Member("_waitingForServerResponseDelayMS", &Settings::WaitingForServerResponseDelayMS);
}

std::shared_ptr<const PerformanceMonitorSettings> PerformanceMonitorSettings::Get() {
  auto settings = Resources::Load<PerformanceMonitorSettings>(ResourcePath);
  if (!settings) Services::Log()->Error("cannot get performance monitor settings from: " + std::string(ResourcePath));
  return settings;
}

}  // namespace Halvik::PerformanceMonitoring
