/*
 * Shows popups around a joker exchange and reports their end through the promises in their
 * configs. Both configured panels override Close so that closing settles the promise, and both
 * close the panel first, so whoever waits on the promise goes on when the panel is out of the way.
 * In the confirm panel, the button and a plain close meet in CloseWith and differ only in the
 * value they pass.
 */
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/cards/exchange/JokerPanelConfigs.h"
#include "game/cards/views/card/CollectibleBehaviour.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/shell/items/ItemSlot.h"
#include "game/shell/items/ItemSpawner.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/rewards/RewardsPopup.h"

// The popups before and after an exchange of jokers.

namespace Zemlo {

class JokerReceivedPanel : public ConfiguredPanel<JokerReceivedPanelConfig> {
 public:
  void Close() override {
    ConfiguredPanel::Close();
    _onClosed.Resolve();
  }

 private:
  friend struct JokerReceivedPanelType;

  void OnSetup(const Config& config, int /*tabIndex*/) override {
    // Stored before the joker is looked up, because the Close below resolves this promise.
    _onClosed = config.PopupClosed;
    if (const auto joker = GameServices::StaticData()->StaticItems->GetCollectibleJokerItemId()) {
      _joker->Setup(std::make_shared<ItemConfig>(*joker, config.Amount));
    } else {
      // Without a joker item in the static data there is nothing to show. Closing still resolves
      // the promise, so the waiting flow is not stuck.
      Close();
    }
  }

  Ref<ItemSpawner> _joker;
  Promise<> _onClosed;
};

class JokerExchangeConfirmPanel : public ConfiguredPanel<JokerExchangeConfirmPanelConfig> {
 public:
  // Leaving the panel without the confirm button counts as a no.
  void Close() override { CloseWith(false); }

 private:
  friend struct JokerExchangeConfirmPanelType;

  void OnSetup(const Config& config, int /*tabIndex*/) override {
    std::string names;
    for (const std::uint64_t id : config.SelectedCollectibles) {
      const auto card = FindStaticItem(id);
      // The separator goes in front of a name once there is text, so cards named A and B give "A,
      // B".
      if (!names.empty()) names += ", ";
      if (card) names += ClientStringsExt::Translate(card->NameTag);
    }
    _selectedCollectiblesNames->SetText(names);
    _selectedCollectibles->RebuildSlots<CollectibleBehaviour>(config.SelectedCollectibles,
                                                              [](CollectibleBehaviour& slot, std::uint64_t id) {
                                                                // Each id is set up as a single card with the amount
                                                                // 1.
                                                                CollectibleBehaviour::CollectibleConfig card(id, 1);
                                                                slot.Setup(card);
                                                              });
  }

  void Confirm() { CloseWith(true); }
  void CloseWith(bool isConfirmed) {
    // Taken out of the config before the panel closes, so that the answer does not depend on the
    // config still being there afterwards.
    const Promise<bool> result = CurrentConfig().ConfirmResult;
    ConfiguredPanel::Close();
    result.Resolve(isConfirmed);
  }

  Ref<Slots> _selectedCollectibles;
  Ref<TextSetter> _selectedCollectiblesNames;
};

// The cards that the player has chosen.
class JokerRewardsPopup : public RewardsPopup {
  bool DelayAndExecuteRewards() const override { return false; }
};

TYPE(JokerReceivedPanel, GamePanel) {
  Field("_joker", &JokerReceivedPanel::_joker);
}
TYPE(JokerExchangeConfirmPanel, GamePanel) {
  Field("_selectedCollectibles", &JokerExchangeConfirmPanel::_selectedCollectibles).ListOf<CollectibleBehaviour>();
  Field("_selectedCollectiblesNames", &JokerExchangeConfirmPanel::_selectedCollectiblesNames);
  Handler("Confirm", &JokerExchangeConfirmPanel::Confirm);
}
TYPE(JokerRewardsPopup, RewardsPopup) {}

}  // namespace Zemlo
