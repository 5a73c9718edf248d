#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/scroll/ScrollRectSnap.h"
#include "game/battle/roll/button/BattlePlayButton.h"
#include "game/battle/roll/results/RewardPresenters.h"
#include "game/events/boss/BossEventPanelType.h"
#include "game/events/boss/logic/BossEventBattleLogicModule.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

// Rolls the dice against a boss.
class BossEventPlayButton : public BattlePlayButton {
 protected:
  Halvik::PanelType CritPanelType() const override { return BossEventPanelType::BossEventCritAttack; }

  std::optional<bool> Roll(RollSlotType forcedMove) override {
    if (_snap) _snap->SnapHorizontal(0.5f);
    auto* bosses = GameServices::TryGetService<BossEventBattleLogicModule>();
    if (bosses == nullptr) return std::nullopt;
    const Logic::BattleActions::Roll roll{.Multiplier = Multiplier(),
                                          .Line = LineIndex.value_or(-1),
                                          .BattleId = BattleId.value_or(0),
                                          .IsAuto = IsAutoMode(),
                                          .ForcedMove = forcedMove};
    return bosses->NetworkModule().RollDices(roll,
                                             WhileAlive(this, [this](ServerAnswer answer) { OnRollAnswered(answer); }),
                                             WhileAlive(this, [this] { OnRollError(); }));
  }

 private:
  friend struct BossEventPlayButtonType;

  Ref<ScrollRectSnap> _snap;
};

TYPE(BossEventPlayButton, BattlePlayButton) {
  Field("_snap", &BossEventPlayButton::_snap).Optional();
}

class BossEventCritRewardPresenter : public CritRewardPresenter {
 protected:
  Halvik::PanelType CritType() const override { return BossEventPanelType::BossEventCritAttack; }
};

TYPE(BossEventCritRewardPresenter, CritRewardPresenter) {}

}  // namespace Zemlo
