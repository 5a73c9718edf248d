#pragma once

#include <memory>

#include "framework/core/device/ILocale.h"

namespace Halvik {

struct DeviceDescription;

// What a phone's own settings say; a fixed place in the editor and on a desktop. Where nothing is known of the time
// zone, the standard library's name for it.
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
