#include "services/platform/location/GeoLocalization.h"

#include "engine/app/Resources.h"
#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/files/JsonFileLocalDataStorage.h"
#include "framework/core/util/StringExtensions.h"
#include "framework/net/ConnectionSettings.h"
#include "framework/net/HttpClient.h"
#include "framework/ui/base/TimeFormatter.h"

namespace Halvik {

TYPE(IpStackSettings, void) {
  Member("IsEnabled", &IpStackSettings::IsEnabled);
  Member("AccessKey", &IpStackSettings::AccessKey);
  Member("ExpirationDays", &IpStackSettings::ExpirationDays);
  Member("Address", &IpStackSettings::Address);
}

struct IPStackData {
  std::string CountryCode;
};

TYPE(IPStackData, void) {
  Member("country_code", &IPStackData::CountryCode);
}

std::shared_ptr<IpStackSettings> IpStackSettings::Get() {
  const std::string path = "Halvik/IpStackSettings";
  auto settings = Resources::Load<IpStackSettings>(path);
  if (!settings) Services::Log()->Error("cannot get general settings from: " + path);
  return settings;
}

GeoLocalization::GeoLocalization(ServiceLocator& services, Config config)
    : _services(services),
      _logger(services.Logger->GetWrapper("GEO_LOC")),
      _config(std::move(config)),
      _storage(JsonFileLocalDataStorage::Create(services, "ip_stack", "ip_stack.dat")) {}

bool GeoLocalization::HasExpired() {
  if (!IsInitialized() || _config.ExpirationDays <= 0) return false;
  const std::int64_t now = _services.UnixTimeProvider->GetUnixTimeSeconds();
  return _timestamp.Get() < now - _config.ExpirationDays * TimeFormatter::SECONDS_PER_DAY;
}

void GeoLocalization::Get() {
  if (!IsInitialized() || !_config.IsEnabled) {
    _logger->Info(Format("not getting - initialized={0} enabled:{1}", IsInitialized(), _config.IsEnabled));
    return;
  }
  if (_isRequesting) return;
  if (IsDataReady()) {
    _logger->Info("data ready");
    return;
  }
  _isRequesting = true;
  if (!_config.Address.starts_with('/')) {
    Send(_config.Address);
    return;
  }
  _services.OnServiceCreated<INetworkSettingsProvider>().Then(this, [this](INetworkSettingsProvider* servers) {
    std::string host = servers->GetHttpUrl();
    if (host.ends_with('/')) host.pop_back();
    Send(host + _config.Address);
  });
}

void GeoLocalization::Send(const std::string& address) {
  const auto url = [&](const std::string& key) {
    return address + "/check?access_key=" + key + "&field&fields=country_code";
  };
  _logger->Info("sending geo loc request: " + url(""));
  if (!_services.HasService<HttpClient>()) _services.AddService(std::make_shared<HttpClient>(_services.Dispatcher));
  const HttpCall call = _services.GetService<HttpClient>()->Send({.Url = url(_config.AccessKey), .IsPost = true});
  call.Response.Then(this, [this](const HttpResponse& response) {
    _isRequesting = false;
    if (response.IsSuccess()) {
      Store(response.Body);
    } else {
      _logger->Info("cannot download data\n" + response.Error);
    }
  });
}

void GeoLocalization::Store(const std::string& reply) {
  _rawData.Set(GetUTF8OnlyString(reply));
  _logger->Info("raw data:\n" + reply);
  IPStackData data;
  std::string error;
  FromJson(reply, data, [&](JsonFault fault, std::string_view) { error = fault.Message; });
  if (!error.empty()) {
    _logger->Warning("cannot deserialize geo localization data", {error, reply});
  } else if (data.CountryCode.empty()) {
    _logger->Warning("cannot find country code in data", {reply});
  } else {
    _countryCode.Set(data.CountryCode);
    _timestamp.Set(_services.UnixTimeProvider->GetUnixTimeSeconds());
  }
}

}  // namespace Halvik
