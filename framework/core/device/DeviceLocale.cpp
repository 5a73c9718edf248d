/*
 * Picks a locale source once, at construction, and answers later queries from it. Phones copy
 * their settings from the device description, while the editor and desktop get constants. An empty
 * time zone name from the source makes DeviceLocale ask the C library instead.
 */
#include "framework/core/device/DeviceLocale.h"

#include <ctime>
#include <stdexcept>

#include "engine/base/Format.h"
#include "engine/stepping/DeviceClock.h"
#include "framework/core/device/DeviceInfo.h"
#include "framework/core/time/TimeUtils.h"

namespace Halvik {

namespace {

class FakeLocale : public ILocale {
 public:
  std::string CountryCode() const override { return "PL"; }
  std::string LanguageCode() const override { return "pl"; }
  std::string TimeZoneName() const override { return "(GMT+01:00) Local Time"; }
};

// Used for every phone platform.
class AndroidLocale : public ILocale {
 public:
  explicit AndroidLocale(const DeviceDescription& device)
      : _countryCode(device.CountryCode), _languageCode(device.LanguageCode), _offset(device.TimeZoneOffset) {}

  std::string CountryCode() const override { return _countryCode; }
  std::string LanguageCode() const override { return _languageCode; }
  std::string TimeZoneName() const override {
    // The empty result is the signal for DeviceLocale::TimeZoneName to use its fallback.
    if (!_offset) return {};
    // The offset is stored in milliseconds: 3,600,000 becomes 3600 seconds. An offset of zero gets
    // a plus sign.
    const std::int64_t seconds = std::chrono::duration_cast<std::chrono::seconds>(*_offset).count();
    return Format("(GMT{0}{1}) Local Time", seconds < 0 ? "-" : "+", TimeUtils::FormatHourMinutesFromSeconds(seconds));
  }

 private:
  std::string _countryCode;
  std::string _languageCode;
  std::optional<std::chrono::milliseconds> _offset;
};

// The editor test comes first, so an editor with an unknown platform still gets the fixed locale
// instead of the exception.
std::shared_ptr<const ILocale> SourceFor(const DeviceDescription& device) {
  if (device.IsEngineEditor || device.Platform == Platform::Standalone) return std::make_shared<FakeLocale>();
  if (device.Platform == Platform::Unknown)
    throw std::out_of_range("cannot determine the locale of an unknown platform");
  return std::make_shared<AndroidLocale>(device);
}

}  // namespace

DeviceLocale::DeviceLocale(const DeviceDescription& device) : _source(SourceFor(device)) {}

std::string DeviceLocale::TimeZoneName() const {
  if (std::string name = _source->TimeZoneName(); !name.empty()) return name;
  const std::tm local = TimeUtils::TimestampToDateTime(DeviceClock::UnixSeconds());
  // Building a std::string from a null pointer is undefined, so a missing zone name becomes an
  // empty string.
  return local.tm_zone == nullptr ? std::string() : local.tm_zone;
}

}  // namespace Halvik
