#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "framework/core/ICustomService.h"

namespace Zemlo {

// Supplies common request parameters. Registered by the game; without it the parameters are omitted.
class IRequestFacts : public ICustomService {
 public:
  virtual std::string PreferredLanguage() const = 0;
  virtual std::string Token() const = 0;
  virtual bool FirstGameStartEver() const = 0;

  // The platform store's currency. Empty if unknown.
  virtual std::string CurrencyParamName() const = 0;
  virtual std::string CurrencyCode() const = 0;
};

struct RequestFacts {
  static std::optional<std::string> PreferredLanguage();
  static std::string Token();
  static bool FirstGameStartEver();
  static std::string CountryCode();
  static std::int32_t UtcOffsetMinutes();  // current offset, truncated toward zero
};

}  // namespace Zemlo
