#pragma once

#include <optional>
#include <string_view>

#include "framework/ui/panels/PanelEnd.h"
#include "game/flow/shop/Offer.h"
#include "game/shell/contracts/HeldRewards.h"

namespace Zemlo {

// Shows what a purchase has brought: its rewards or, for the season pass, what the player has now.
struct PurchaseRewards {
  struct Options {
    std::optional<int> Priority = 0;  // without one, the popup does not wait for others
    bool CanShowChainedOffer = true;
    std::optional<HeldRewards> Held = {};  // by default, what the latest update has brought
  };

  // Resolve when the popup is over, or at once if there is nothing to show.
  static Promise<PanelEnd> Show(const Logic::Offer& offer, const Configs& rewards, std::string_view titleTag);
  static Promise<PanelEnd> Show(const Configs& rewards, std::string_view titleTag, Options options);
  static bool IsAnyShown();  // or waiting for its turn
};

}  // namespace Zemlo
