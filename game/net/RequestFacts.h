#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "framework/core/ICustomService.h"

namespace Zemlo {

// What requests tell that their callers need not: the game registers who knows it. Without anybody the parameters are
// left out.
class IRequestFacts : public ICustomService {
 public:
  virtual std::string PreferredLanguage() const = 0;
  virtual std::string Token() const = 0;
  virtual bool FirstGameStartEver() const = 0;

  // How the store of this device names its currency; empty when it has told none.
  virtual std::string CurrencyParamName() const = 0;
  virtual std::string CurrencyCode() const = 0;
};

struct RequestFacts {
  static std::optional<std::string> PreferredLanguage();
  static std::string Token();
  static bool FirstGameStartEver();
  static std::string CountryCode();
  static std::int32_t UtcOffsetMinutes();  // now, toward zero
};

}  // namespace Zemlo
