#pragma once

#include <chrono>
#include <optional>

#include "framework/core/device/ILocale.h"

namespace Halvik {

struct DeviceDescription;

// What the device's own settings say; where they say nothing about the time zone, the standard library's name for it.
class DeviceLocale : public ILocale {
 public:
  explicit DeviceLocale(const DeviceDescription& device);

  std::string CountryCode() const override { return _countryCode; }
  std::string LanguageCode() const override { return _languageCode; }
  std::string TimeZoneName() const override { return _timeZoneName; }

 private:
  std::string _countryCode;
  std::string _languageCode;
  std::string _timeZoneName;
};

}  // namespace Halvik
