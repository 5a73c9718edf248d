#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/diagnostics/perf/session/CustomWebRequest.h"

namespace Halvik::PerformanceMonitoring {

struct PerformanceMonitorSettings {
  static constexpr std::string_view ResourcePath = "Halvik/PerformanceMonitorSettings";

  // An address without a scheme is a path on the game server.
  std::string ServerUrl;
  std::string PingUrl = "debug/ping/";
  std::uint32_t EnabledRecorders = 0;  // a combination of BuiltInRecorders
  std::uint32_t CollectPeriodSeconds = 5;
  std::uint32_t MaxSessionsToKeep = 4;
  bool AutomaticSendSessionData = true;
  bool AutomaticSendSessionDataInEditor = false;
  std::int32_t SendDataDelaySeconds = 2;
  bool RemoveDataOnEveryNetworkError = true;
  ApiType Api = ApiType::WebClient;
  bool LogInEditor = false;
  bool LogInProd = false;
  bool LogInDev = true;
  std::int32_t WaitingForServerResponseDelayMS = 2000;

  // Logs an error and returns null if the asset is missing.
  static std::shared_ptr<const PerformanceMonitorSettings> Get();
};

}  // namespace Halvik::PerformanceMonitoring
