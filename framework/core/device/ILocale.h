#pragma once

#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

// The player's country, language and time zone.
class ILocale {
 public:
  virtual ~ILocale() = default;
  virtual std::string CountryCode() const = 0;
  virtual std::string LanguageCode() const = 0;
  virtual std::string TimeZoneName() const = 0;  // "(GMT+01:00) Local Time"
};

}  // namespace Halvik
