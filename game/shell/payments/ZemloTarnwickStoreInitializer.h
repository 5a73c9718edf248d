#pragma once

#include "services/webstore/TarnwickStore.h"

namespace Zemlo {

// Connects the web store to the game's data and panels.
class ZemloTarnwickStoreInitializer : public TarnwickStoreInitializer {
 public:
  bool IsPlayerLoggedIn() override;
  Data::Root* GetDataRoot() override;
  std::shared_ptr<Bridge> GetExternalShopOffer() override;
  bool CanShowExternalOffer() override;
  // Resolves at once if there is nothing to show, or no panel to show it in.
  Promise<> ShowOfferRewards(const std::shared_ptr<Bridge>& offerData) override;
  bool IsOfferRewardsPanelVisible() override;
};

}  // namespace Zemlo
