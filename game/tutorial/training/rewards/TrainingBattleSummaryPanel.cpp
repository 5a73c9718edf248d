/*
 * Shows the energy and XP of a training battle's gift and collects it on request. Setup looks the
 * gift up in the live data by the config's id and fills one item for each kind of reward. Claim
 * sends the request, and its answer releases the held rewards, raises _claimed and closes the
 * panel. If a data refresh finds the gift gone, the panel takes the same way out without a
 * release.
 */
#include "engine/scene/Event.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/shell/contracts/HeldRewards.h"
#include "game/shell/items/ItemSpawner.h"
#include "game/shell/panels/GamePanel.h"
#include "game/tutorial/training/rewards/TrainingBattleSummaryPanelConfig.h"
#include "parts/core/gifts/Gifts.h"

namespace Zemlo {

// The reward of a training battle.
class TrainingBattleSummaryPanel : public ConfiguredPanel<TrainingBattleSummaryPanelConfig> {
  friend struct TrainingBattleSummaryPanelType;

  void OnSetup(const Config& config, int /*tabIndex*/) override {
    SetStateSafe(_trainingSwitch, config.TrainingNo);
    _info->SetText(config.TrainingNo);
    _title->SetText(config.TrainingNo);
    // A gift that is not in the live data gives null, which AmountOf turns into 0, so both items
    // stay hidden.
    const auto gift = GetOrDefault(Live().Gifts, config.GiftId);
    ShowItem(_energyItem, std::make_shared<EnergyConfig>(AmountOf(gift.get(), GiftType::Energy)));
    ShowItem(_xpItem, std::make_shared<XpConfig>(AmountOf(gift.get(), GiftType::Xp)));
  }

  // A gift holds up to two rewards, each with a type and an amount. With 50 XP first and 20 energy
  // second, asking for Energy gives 20. If both types match, the first amount counts.
  static std::uint64_t AmountOf(const Gift* gift, GiftType type) {
    if (gift == nullptr) return 0;
    const bool isFirst = gift->Type.Value() == type;
    const bool isSecond = gift->Type2.Value() == type;
    return static_cast<std::uint64_t>(isFirst ? gift->Amount.Value() : isSecond ? gift->Amount2.Value() : 0);
  }

  template <class TReward>
  static void ShowItem(const Ref<ItemSpawner>& item, const std::shared_ptr<TReward>& reward) {
    // The parent goes on or off as a whole, so a panel used again shows an item that was hidden
    // before.
    ChangeActive(item->Host().Parent(), reward->Amount > 0);
    if (reward->Amount > 0) item->Setup(reward);
  }

  // The answer to a claim can get lost with the connection. Then there is nothing left to claim.
  void RequestRefreshedData() override {
    // While the gift is still there the panel stays open, and it can be claimed again.
    if (GetOrDefault(Live().Gifts, CurrentConfig().GiftId)) return;
    _claimed.Invoke();
    Close();
  }

  // The level-up panel may follow.
  void Claim() {
    // Ids below 1 stand for no gift, so no request is sent.
    if (CurrentConfig().GiftId < 1) return;
    const auto onSuccess = [this](ServerAnswer answer) {
      // Runs before Close, while the items still have their places on screen to release the
      // rewards from.
      HeldRewards(answer).Release(_energyItem->Host().Rect().WorldPosition(), _xpItem->Host().Rect().WorldPosition(),
                                  Host().Rect().WorldPosition());
      _claimed.Invoke();
      Close();
    };
    // The answer can arrive after the panel is gone, and onSuccess uses this, so it is wrapped in
    // WhileAlive.
    GameServices::Game()->GuildActions->CollectGift(CurrentConfig().GiftId, WhileAlive(this, onSuccess));
  }

  Ref<ItemSpawner> _xpItem;  // each in a parent of its own, which is hidden without the reward
  Ref<ItemSpawner> _energyItem;
  Ref<MultiSwitch> _trainingSwitch;
  Ref<TextSetter> _info;
  Ref<TextSetter> _title;
  Event<> _claimed;
};

// "Claim" is the handler that the template calls, and "_claimed" the event it can react to. Both
// success and a gift already gone raise that event.
TYPE(TrainingBattleSummaryPanel, GamePanel) {
  Field("_xpItem", &TrainingBattleSummaryPanel::_xpItem);
  Field("_energyItem", &TrainingBattleSummaryPanel::_energyItem);
  Field("_trainingSwitch", &TrainingBattleSummaryPanel::_trainingSwitch).Optional();
  Field("_info", &TrainingBattleSummaryPanel::_info);
  Field("_title", &TrainingBattleSummaryPanel::_title);
  Event("_claimed", &TrainingBattleSummaryPanel::_claimed);
  Handler("Claim", &TrainingBattleSummaryPanel::Claim);
}

}  // namespace Zemlo
