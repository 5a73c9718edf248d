#pragma once

#include <string>

#include "framework/core/ICustomService.h"

namespace Halvik {

// Sells paid offers through the platform's store.
class IStoreClient : public ICustomService {
 public:
  // The last currency code that the platform reported; empty if there is none yet.
  virtual std::string CurrencyCode() const = 0;
  // The name of the request parameter that carries the currency code.
  virtual std::string CurrencyParamName() const = 0;
};

}  // namespace Halvik
