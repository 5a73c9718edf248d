#pragma once

#include <memory>

#include "engine/base/Promise.h"
#include "framework/data/Root.h"

namespace Halvik {

// The game's side of the web store.
class ITarnwickStoreDelegate {
 public:
  virtual ~ITarnwickStoreDelegate() = default;

  virtual bool IsPlayerLoggedIn() = 0;
  virtual Data::Root* GetDataRoot() = 0;  // may be null
  // The node in which the server describes a collected offer; null until it has sent one.
  virtual std::shared_ptr<Bridge> GetExternalShopOffer() = 0;
  virtual bool CanShowExternalOffer() = 0;
  // Settles when the player has seen the rewards.
  virtual Promise<> ShowOfferRewards(const std::shared_ptr<Bridge>& offerData) = 0;
  virtual bool IsOfferRewardsPanelVisible() = 0;
};

}  // namespace Halvik
