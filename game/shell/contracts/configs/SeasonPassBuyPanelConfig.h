#pragma once

#include <functional>
#include <memory>

#include "framework/ui/panels/GamePanelBase.h"
#include "game/flow/shop/Offer.h"

namespace Zemlo {

struct SeasonPassBuyPanelConfig : PanelConfig {
  enum class MethodType {
    Buy = 0,
    Claim = 1,  // the pass has already been paid for
  };

  std::function<void()> OnClose;  // the player has declined the offer
  std::function<void()> OnBought;
  MethodType Method = MethodType::Buy;
  std::shared_ptr<Logic::Offer> Offer;  // may be null
};

}  // namespace Zemlo
