#pragma once

#include <memory>

#include "game/flow/shop/Offer.h"
#include "game/shell/contracts/configs/HomePopupConfig.h"

namespace Zemlo {

// For the popups about one offer: FlashOfferPopup, ChainOfferPanel and OfferInfoPopup.
struct OfferPopupConfig : HomePopupConfig {
  explicit OfferPopupConfig(std::shared_ptr<Logic::Offer> offer, std::function<void()> onClose = {})
      : HomePopupConfig(std::move(onClose)), Offer(std::move(offer)) {}

  std::shared_ptr<Logic::Offer> Offer;
};

}  // namespace Zemlo
