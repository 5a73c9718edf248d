#include "game/cards/views/rewards/CollectiblesSummaryPanel.h"

#include <algorithm>

#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"

namespace Zemlo {

TYPE(CollectiblesSummaryPanel, GamePanel) {
  Field("_presenter", &CollectiblesSummaryPanel::_presenter);
}

void CollectiblesSummaryPanel::OnSetup(const Config& config, int /*tabIndex*/) {
  CollectiblesLayout::Cards cards;
  for (const std::uint64_t id : config.CollectiblesSentIds) cards.push_back(std::make_shared<ItemConfig>(id, 1));
  _presenter->Setup(cards);
  SetupInternal(cards);
}

// The cards that another player has sent. Opening a chest with the same cards no longer marks them as new.
class CollectiblesClaimPanel : public CollectiblesSummaryPanel {
  void SetupInternal(const CollectiblesLayout::Cards& cards) override {
    GameServices::LocalData()->ChestOpeningPanelSeenItems->Modify([&](auto& seen) {
      for (const auto& card : cards) {
        if (std::ranges::count(seen, card->Id) == 0) seen.push_back(card->Id);
      }
    });
  }
};

TYPE(CollectiblesClaimPanel, CollectiblesSummaryPanel) {}

}  // namespace Zemlo
