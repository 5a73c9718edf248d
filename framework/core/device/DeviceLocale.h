#pragma once

#include <memory>

#include "framework/core/device/ILocale.h"

namespace Halvik {

struct DeviceDescription;

// The system locale on phones, or a fixed locale in the editor and on desktop. If the time zone is unknown, the C
// library's zone name is used.
class DeviceLocale : public ILocale {
 public:
  // Throws std::out_of_range for an unknown platform.
  explicit DeviceLocale(const DeviceDescription& device);

  std::string CountryCode() const override { return _source->CountryCode(); }
  std::string LanguageCode() const override { return _source->LanguageCode(); }
  std::string TimeZoneName() const override;

 private:
  std::shared_ptr<const ILocale> _source;
};

}  // namespace Halvik
