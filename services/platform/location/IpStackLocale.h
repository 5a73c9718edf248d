#pragma once

#include <memory>

#include "framework/core/device/ILocale.h"
#include "services/platform/location/GeoLocalization.h"

namespace Halvik {

// The device's locale, with the country replaced by that of the IP address once it is known.
class IpStackLocale : public ILocale {
 public:
  // Wraps the current locale provider and starts the lookup. `settings` may be null.
  IpStackLocale(ServiceLocator& services, const IpStackSettings* settings);

  std::string CountryCode() const override;
  std::string LanguageCode() const override { return _device->LanguageCode(); }
  std::string TimeZoneName() const override { return _device->TimeZoneName(); }

 private:
  const std::shared_ptr<ILocale> _device;
  std::unique_ptr<GeoLocalization> _geoLocalization;
};

}  // namespace Halvik
