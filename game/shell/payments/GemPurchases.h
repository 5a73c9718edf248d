#pragma once

#include <cstdint>
#include <functional>

#include "engine/math/Vector2.h"

namespace Zemlo {

class ShopProduct;
class StaticShopProduct;

std::int64_t EnergyIn(const StaticShopProduct& product);

// Buys energy for gems. Only one purchase runs at a time.
class GemPurchases {
 public:
  GemPurchases() = delete;

  // If the product cannot be bought, these tell the player why and return false.
  static bool IsAffordable(const ShopProduct& product);
  static bool IsOnSale(const ShopProduct& product);

  // Calls `buy`, after asking the player if the settings require it for this product.
  static void Confirm(const ShopProduct& product, std::function<void()> buy);
  // The energy flies to its counter from a position on the screen, and an alert says what was bought for how much.
  static void Buy(const ShopProduct& product, Vector2 from, std::function<void(bool isSuccess)> onEnded = {});
};

}  // namespace Zemlo
