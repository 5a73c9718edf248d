/*
 * Formats a product as labelled text, one field after another; the label "price" appears twice,
 * first for SimplifiedPrice and then for the Money value.
 */
#include "services/payments/StoreProduct.h"

#include "engine/base/Format.h"

namespace Halvik {

ENUM(ProductType, Consumable, NonConsumable, Subscription);

std::string StoreProduct::ToString() const {
  return Format(
      "id: {0}\nname: {1}\ndescription: {2}\nprice: {3}\ncurrency symbol: {4}\ncurrency code: {5}\nprice: {6}\n"
      "formatted price: {7}\nproduct type: {8}\n",
      ID, Name, Description, SimplifiedPrice, CurrencySymbol, CurrencyCode, Price.ToString(), FormattedPrice,
      ProductType);
}

}  // namespace Halvik
