#include "services/platform/location/IpStackLocale.h"

#include "framework/core/ServiceLocator.h"

namespace Halvik {

IpStackLocale::IpStackLocale(ServiceLocator& services, const IpStackSettings* settings)
    : _device(services.DeviceInfo->Locale()) {
  if (settings == nullptr) {
    services.Logger->Warning("missing IP Stack settings");
    return;
  }
  _geoLocalization = std::make_unique<GeoLocalization>(services, *settings);
  _geoLocalization->Get();
}

std::string IpStackLocale::CountryCode() const {
  const bool isKnown = _geoLocalization && !_geoLocalization->CountryCode().empty();
  return isKnown ? _geoLocalization->CountryCode() : _device->CountryCode();
}

}  // namespace Halvik
