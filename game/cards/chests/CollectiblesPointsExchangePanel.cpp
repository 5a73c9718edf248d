/*
 * Lets the player trade the points of duplicate cards for a chest, and gives the album a button
 * that leads there. The panel shows the current points; ExchangePointsForChest takes the id of the
 * chosen chest and checks the level, then the cooldown. Depending on these it shows an alert, asks
 * to reset the cooldown for gems, or opens the panel in which the duplicates are chosen.
 */
#include "framework/core/FindService.h"
#include "framework/core/InputBlock.h"
#include "framework/net/SendRequest.h"
#include "framework/ui/base/TextSetter.h"
#include "game/cards/album/CollectiblesHubNavigationButton.h"
#include "game/cards/chests/CardChests.h"
#include "game/cards/chests/SelectDuplicatesForExchangePanelConfig.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/Root.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerItems.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shop/chests/logic/ChestRequests.h"
#include "game/shop/chests/model/ChestsDataProvider.h"
#include "game/shop/chests/model/StaticChests.h"

namespace Zemlo {

// Lists the card chests that can be bought with duplicates.
class CollectiblesPointsExchangePanel : public RefreshedOn<GamePanel, PlayerItems> {
  friend struct CollectiblesPointsExchangePanelType;

  void Refresh() override;
  void ExchangePointsForChest(std::int64_t chestId);
  void SkipCooldown(const StaticChest& chest, std::int64_t gems);

  Ref<TextSetter> _pointsAmount;
};

TYPE(CollectiblesPointsExchangePanel, GamePanel) {
  Field("_pointsAmount", &CollectiblesPointsExchangePanel::_pointsAmount);
  Handler("ExchangePointsForChest", &CollectiblesPointsExchangePanel::ExchangePointsForChest);
}

void CollectiblesPointsExchangePanel::Refresh() {
  if (const auto& player = Live().Player) {
    _pointsAmount->SetText(PlayerExtensions::CollectibleDuplicatesPoints(*player));
  } else {
    // Without a player there is no amount to show, so the text gets none instead of 0.
    _pointsAmount->SetText();
  }
}

void CollectiblesPointsExchangePanel::ExchangePointsForChest(std::int64_t chestId) {
  const auto chest = ChestsDataProvider::GetChest(chestId);
  if (!chest || !Live().Player) return;
  const Player& me = *Live().Player;
  // The level is tested before the cooldown, so a player below it is not charged gems to skip the
  // wait for a chest that stays locked. Level 9 against a requirement of 10 raises the alert,
  // level 10 goes on. A level that was not sent does not block.
  if (me.Level.IsSent() && me.Level.Value() < chest->RequiredLevel) {
    ErrorNotifier::ShowAlert("I_LEVEL_REQUIREMENT_NOT_MET");
  } else if (GameServices::GetCurrentTimestamp() < DuplicatesExchangeCooldownEnd(chestId)) {
    SkipCooldown(*chest, me.Gems.Value());
  } else {
    PanelsManager::Show(CollectiblesPanelType::SelectDuplicatesForExchangePanel,
                        std::make_shared<SelectDuplicatesForExchangePanelConfig>(chestId));
  }
}

void CollectiblesPointsExchangePanel::SkipCooldown(const StaticChest& chest, std::int64_t gems) {
  // A reset price of 0 means that this cooldown cannot be skipped. Without this line, any amount
  // of gems would pass the next test and the request would go out.
  if (chest.PriceExchangeReset == 0) return;
  // The exact price is enough: with a price of 50, 50 gems go on and 49 raise the alert.
  if (gems < chest.PriceExchangeReset) {
    ErrorNotifier::ShowAlert("I_NOT_ENOUGH_GEMS");
    return;
  }
  // Input is blocked while the request runs, so that a second tap cannot send another reset.
  BlockInputUntil(SendRequest<Messages::CardsResetExchangeTimerMessage>(chest.Key()));
}

// Leads from the album to the card chests.
class CollectiblesForChestsButton : public CollectiblesHubNavigationButton {
 protected:
  bool ButtonEnabled() const override { return AnyChestsForSpecialCurrencyExist(); }
  void Proceed() override { PanelsManager::Show(CollectiblesPanelType::CollectiblePointsExchangePanel); }
  void OnClickedBlockedButton() override { ErrorNotifier::ShowAlert("I_NO_ACTIVE_CARD_EVENT"); }

 private:
  static bool AnyChestsForSpecialCurrencyExist() {
    // Levels are ignored, so the button also opens the panel for a player who is still below the
    // required level; the panel then explains that with its own alert.
    return std::ranges::any_of(OfferedChests(/*ignoreLevel=*/true), [](const auto& offered) {
      const auto chest = ChestsDataProvider::GetChest(offered->Id.Value());
      return chest && chest->SpecialCurrencyPrice > 0;
    });
  }
};

TYPE(CollectiblesForChestsButton, CollectiblesHubNavigationButton) {}

}  // namespace Zemlo
