#pragma once

#include <cstdint>
#include <string_view>

#include "framework/ui/panels/PanelEnd.h"

namespace Zemlo {

namespace Model {
class Offer;
}

// Shows what a purchase has brought: its rewards or, for the season pass, what the player has now.
struct PurchaseRewards {
  // Resolves when the popup is over, or at once if there is nothing to show.
  static Promise<PanelEnd> Show(const Model::Offer& record, std::string_view titleTag);
  static bool IsAnyShown();  // or waiting for its turn
};

}  // namespace Zemlo
