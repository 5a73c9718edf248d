#pragma once

#include <string>
#include <vector>

#include "services/payments/StoreProduct.h"

namespace Halvik {

struct ProductData {
  std::string Id;  // without the bundle prefix
  ProductType Type = ProductType::Consumable;
  std::string DevPrice;  // shown in the editor, e.g. "$4.99"
};

// The products that the game sells, and the rules for their ids on the current platform.
struct StoreSettings {
  std::string AndroidBundleId;
  std::string IosBundleId;
  std::string DevSuffix = "dev";
  std::vector<ProductData> Products;

  // "gems" -> "x.y.game.gems". An id that is empty or already starts with the bundle id is returned unchanged.
  std::string GetFullProductId(const std::string& id) const;
  // "x.y.game.gems" -> "x.y.gamedev.gems"
  std::string ConvertToDevProduct(const std::string& id) const;
  // The id under which this build knows the product: the full id, in developer form outside production builds.
  std::string GetPlatformProductId(const std::string& id) const;
  std::string GetCatalogueId(const ProductData& product) const;

 private:
  std::string BundleId() const;  // empty on platforms without a store
};

}  // namespace Halvik
