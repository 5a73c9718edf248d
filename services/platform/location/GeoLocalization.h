#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "framework/core/files/LocalDataSetting.h"

namespace Halvik {

class ServiceLocator;

struct IpStackSettings {
  bool IsEnabled = false;
  std::string AccessKey;
  std::int32_t ExpirationDays = 0;  // 0: an answer never expires
  std::string Address;              // of the web service; a path refers to the game server

  // Logs an error and returns null if the asset is missing.
  static std::shared_ptr<IpStackSettings> Get();
};

// Asks a web service for the country of the device's IP address and stores the answer.
class GeoLocalization : public Tracked {
 public:
  using Config = IpStackSettings;

  GeoLocalization(ServiceLocator& services, Config config);

  bool IsInitialized() const { return !_config.AccessKey.empty(); }
  bool HasExpired();
  bool IsDataReady() { return !HasExpired() && !CountryCode().empty(); }
  const std::string& CountryCode() { return _countryCode.Get(); }  // also after it has expired

  // Starts a lookup, unless one is running or the stored answer is still valid.
  void Get();

 private:
  void Send(const std::string& address);
  void Store(const std::string& reply);

  ServiceLocator& _services;
  const std::shared_ptr<ILogger> _logger;
  const Config _config;
  const std::shared_ptr<ILocalDataStorage> _storage;
  LocalDataSetting<std::int64_t> _timestamp{_storage, "geo_loc_timestamp"};
  LocalDataSetting<std::string> _rawData{_storage, "goe_loc_raw_data"};
  LocalDataSetting<std::string> _countryCode{_storage, "geo_loc_country_code"};
  bool _isRequesting = false;
};

}  // namespace Halvik
