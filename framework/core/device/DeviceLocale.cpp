#include "framework/core/device/DeviceLocale.h"

#include <ctime>

#include "engine/base/Format.h"
#include "framework/core/device/DeviceInfo.h"
#include "framework/core/time/TimeUtils.h"

namespace Halvik {

namespace {

std::string SystemTimeZoneName() {
  const std::time_t now = std::time(nullptr);
  std::tm local{};
  localtime_r(&now, &local);
  return local.tm_zone == nullptr ? std::string() : local.tm_zone;
}

}  // namespace

DeviceLocale::DeviceLocale(const DeviceDescription& device)
    : _countryCode(device.CountryCode), _languageCode(device.LanguageCode) {
  if (!device.TimeZoneOffset) {
    _timeZoneName = SystemTimeZoneName();
    return;
  }
  const std::int64_t seconds = std::chrono::duration_cast<std::chrono::seconds>(*device.TimeZoneOffset).count();
  _timeZoneName =
      Format("(GMT{0}{1}) Local Time", seconds < 0 ? "-" : "+", TimeUtils::FormatHourMinutesFromSeconds(seconds));
}

}  // namespace Halvik
