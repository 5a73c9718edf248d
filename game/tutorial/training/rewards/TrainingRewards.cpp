/*
 * Shows whether a gift from a finished training is waiting and opens the summary panel for it.
 * Each Refresh of TrainingRewards looks up the first gift of the TrainingFinished group, sets the
 * pending switch and hands the gift to the slot. The slot keeps just the id and the battle number,
 * which Claim later passes to the panel.
 */
#include <algorithm>

#include "framework/core/FindService.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/shell/contracts/TutorialPanelType.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/tutorial/training/panel/TutorialTrainingInfoService.h"
#include "game/tutorial/training/rewards/TrainingBattleSummaryPanelConfig.h"

namespace Zemlo {

// The reward of the training battle before the current one.
class TrainingRewardSlot : public Component {
 public:
  void Setup(const Gift& gift) {
    _giftId = gift.Id;
    // The current battle already counts one further than the rewarded one: at 3 the switch gets
    // state 2. The clamp keeps the state at 0 when the current battle is 0.
    _giftTrainingNo = std::max(CurrentTrainingBattle() - 1, 0);
    _trainingNoSwitch->SetState(_giftTrainingNo);
  }

 private:
  friend struct TrainingRewardSlotType;

  void Claim() {
    // The id is 0 until Setup has run, so a call before that opens nothing.
    if (_giftId < 1) return;
    PanelsManager::Show(TutorialPanelType::TrainingBattleSummaryPanel,
                        std::make_shared<TrainingBattleSummaryPanelConfig>(_giftId, _giftTrainingNo));
  }

  Ref<MultiSwitch> _trainingNoSwitch;
  std::int64_t _giftId = 0;
  std::int32_t _giftTrainingNo = 0;
};

TYPE(TrainingRewardSlot, Component) {
  Field("_trainingNoSwitch", &TrainingRewardSlot::_trainingNoSwitch);
  Handler("Claim", &TrainingRewardSlot::Claim);
}

// Offers the reward of a finished training battle until the player has claimed it.
class TrainingRewards : public RefreshedOn<Component, Gifts> {
  friend struct TrainingRewardsType;

  void Refresh() override {
    const auto gift = GameServices::Game()->GiftsInventory->GetFirstGiftOrDefault(GiftGroup::TrainingFinished);
    _giftPendingSwitch->SetState(gift != nullptr);
    if (gift) _slot->Setup(*gift);
  }

  Ref<TrainingRewardSlot> _slot;
  Ref<MultiSwitch> _giftPendingSwitch;
};

TYPE(TrainingRewards, Component) {
  Field("_slot", &TrainingRewards::_slot);
  Field("_giftPendingSwitch", &TrainingRewards::_giftPendingSwitch);
}

}  // namespace Zemlo
