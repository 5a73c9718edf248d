/*
 * Fits boss battles into the shared roll button and crit reward presenter. A press goes through
 * Roll, which snaps the scroll view and then leaves the rolling to the base class, while
 * CreateMoveMessage supplies the boss request for a roll. The button and the presenter name the
 * same crit panel type.
 */
#include "framework/ui/lists/scroll/ScrollRectSnap.h"
#include "game/battle/roll/button/BattlePlayButton.h"
#include "game/battle/roll/results/RewardPresenters.h"
#include "game/events/boss/BossEventPanelType.h"
#include "game/events/boss/logic/BossEventBattleLogicModule.h"
#include "game/events/boss/logic/BossEventRequests.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

// Rolls the dice against a boss.
class BossEventPlayButton : public BattlePlayButton {
 protected:
  Halvik::PanelType CritPanelType() const override { return BossEventPanelType::BossEventCritAttack; }

  // Gives nullopt, not false, when the boss module is not registered, and neither callback runs
  // then. The scroll view has already been snapped by that point.
  std::optional<bool> Roll(RollSlotType forcedMove, Answered onAnswered, Done onError) override {
    if (_snap) _snap->SnapHorizontal(0.5f);
    const bool hasBosses = FindService<BossEventBattleLogicModule>() != nullptr;
    if (!hasBosses) return std::nullopt;
    return BattlePlayButton::Roll(forcedMove, std::move(onAnswered), std::move(onError));
  }
  std::shared_ptr<LoggedMessage> CreateMoveMessage(const Logic::BattleActions::Roll& roll) const override {
    return std::make_shared<Messages::BossEventMoveMessage>(roll.Multiplier, roll.Line, roll.BattleId, roll.ForcedMove,
                                                            roll.IsAuto);
  }

 private:
  friend struct BossEventPlayButtonType;

  Ref<ScrollRectSnap> _snap;
};

TYPE(BossEventPlayButton, BattlePlayButton) {
  // Optional, so _snap may be null and Roll checks it before use.
  Field("_snap", &BossEventPlayButton::_snap).Optional();
}

class BossEventCritRewardPresenter : public CritRewardPresenter {
 protected:
  Halvik::PanelType CritType() const override { return BossEventPanelType::BossEventCritAttack; }
};

TYPE(BossEventCritRewardPresenter, CritRewardPresenter) {}

}  // namespace Zemlo
