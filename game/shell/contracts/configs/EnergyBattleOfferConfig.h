#pragma once

#include <memory>

#include "framework/ui/panels/PanelSettings.h"
#include "game/flow/shop/Offer.h"

namespace Zemlo {

// For the popup that sells energy during a battle.
struct EnergyBattleOfferConfig : PanelConfig {
  explicit EnergyBattleOfferConfig(std::shared_ptr<ShopProduct> offer) : Offer(std::move(offer)) {}

  std::shared_ptr<ShopProduct> Offer;
};

}  // namespace Zemlo
