#pragma once

#include "game/shop/chests/logic/ChestOpeningStrategy.h"

namespace Zemlo {

// Remembers the player's stars before each opening, so that the CollectiblePointsAnimator can show what it has added.
class CardOpeningStrategy : public ChestOpeningStrategy {
 public:
  static const std::shared_ptr<CardOpeningStrategy>& Default();

  void BeforeRequest(const std::int64_t& chestId) override;
};

class CardOpeningStrategyProvider : public ChestOpeningStrategyProvider {
 public:
  std::shared_ptr<IChestOpeningStrategy> Get() override { return CardOpeningStrategy::Default(); }
};

}  // namespace Zemlo
