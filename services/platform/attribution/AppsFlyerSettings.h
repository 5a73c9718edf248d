#pragma once

#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik::AppsFlyer {

struct AppsFlyerSettings {
  std::string Key;
  std::string ProdAndroidAppID;
  std::string DevAndroidAppID;
  std::string ProdIOSAppID;
  std::string DevIOSAppID;
  // For packaging the iOS app; not read at run time.
  bool UseIosMethodSwizzling = true;
  std::string AdvertisingAttributionReportEndpoint = "https://attribution.example.com/";
};

}  // namespace Halvik::AppsFlyer
