#pragma once

#include <string>

#include "services/platform/Money.h"

namespace Halvik {

enum class ProductType { Consumable = 0, NonConsumable = 1, Subscription = 2 };

// A product with its local price, as the platform reports it.
struct StoreProduct {
  std::string ID;
  std::string Name;
  std::string Description;
  std::string SimplifiedPrice;  // "4.9"
  std::string CurrencySymbol;   // set only in the editor
  std::string CurrencyCode;
  Money Price;
  std::string FormattedPrice;  // ready to show: "$4.90"
  Halvik::ProductType ProductType = Halvik::ProductType::Consumable;

  std::string ToString() const;
};

}  // namespace Halvik
