#include "framework/ui/lists/slots/Slots.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/home/gifts/GiftCollectingStrategy.h"
#include "game/model/Root.h"
#include "game/shell/items/ItemSpawner.h"
#include "minigames/arithmetic_run/host/ArithmeticRunPanels.h"
#include "parts/core/gifts/Gifts.h"
#include "parts/core/items/ItemsUtils.h"

namespace Zemlo::ArithmeticRun {

// The result of a stage, with the rewards that it brought. The player collects them by closing the panel.
class MiniGameArithmeticRunLevelResultPanel : public ArithmeticRunLevelResultPanel {
 protected:
  void OnSetup(const Config& config, int tabIndex) override;
  void Close(LevelFinishedContextAction action) override;

 private:
  friend struct MiniGameArithmeticRunLevelResultPanelType;

  Promise<> ClaimRewards();

  Ref<Slots> _rewards;
  Ref<SceneObject> _score;
  MultiSwitchProperty<bool> _hasRewards;  // the server may have refused the victory

  GiftsInventory::List _rewardGifts;
  std::optional<Promise<>> _claim;
};

TYPE(MiniGameArithmeticRunLevelResultPanel, ArithmeticRunLevelResultPanel) {
  Field("_rewards", &MiniGameArithmeticRunLevelResultPanel::_rewards).ListOf<ItemSpawner>();
  Field("_score", &MiniGameArithmeticRunLevelResultPanel::_score).Optional();
  Field("_hasRewards", &MiniGameArithmeticRunLevelResultPanel::_hasRewards);
}

void MiniGameArithmeticRunLevelResultPanel::OnSetup(const Config& config, int tabIndex) {
  ArithmeticRunLevelResultPanel::OnSetup(config, tabIndex);
  _claim.reset();
  // It is unknown if the player has missed the result and only collects the reward now.
  if (_score) _score->SetActive(config.LevelResult.Result == LevelResult::Victory && config.LevelResult.Score > 0);
  _rewardGifts = GameServices::Game()->GiftsInventory->GetGifts(GiftGroup::ArithmeticRun);
  ItemConfigs rewards;
  for (const auto& gift : _rewardGifts) std::ranges::copy(gift->GetRewards(), std::back_inserter(rewards));
  rewards = Parts::ItemsUtils::CombineItems(rewards);
  _rewards->RebuildSlots<ItemSpawner>(rewards, [&](ItemSpawner& slot, const auto& item) { slot.Setup(item); });
  _rewards->Host().SetActive(!rewards.empty());
  _hasRewards.SetValue(!rewards.empty());
}

// Only the first tap counts. After a failure the player can try again.
void MiniGameArithmeticRunLevelResultPanel::Close(LevelFinishedContextAction action) {
  if (_claim && _claim->IsPending()) return;
  ClaimRewards()
      .Then(this, [this, action] { ArithmeticRunLevelResultPanel::Close(action); })
      .Catch([](std::exception_ptr) {});  // the player has seen the refusal
}

Promise<> MiniGameArithmeticRunLevelResultPanel::ClaimRewards() {
  std::vector<std::int64_t> ids;
  for (const auto& gift : _rewardGifts) {
    // The answer to an earlier claim may have got lost after the server had handed the gift over.
    if (GetOrDefault(Live().Gifts, gift->Id)) ids.push_back(gift->Id);
  }
  if (ids.empty()) return Promise<>::Resolved();
  const Promise<> claim;
  _claim = claim;
  GameServices::Game()->GuildActions->CollectGifts(
      ids,
      std::make_shared<ExtendedGiftCollectingStrategy>(Vector2{}, /*finishCurrencyAnimationsBeforeChestOpening=*/true),
      [claim](ServerAnswer) { claim.Resolve(); }, [claim] { claim.Reject("the rewards were not collected"); });
  return claim;
}

}  // namespace Zemlo::ArithmeticRun
