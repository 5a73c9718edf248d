/*
 * Adapts roll results and labels to the training battles of the tutorial. A battle id picks the
 * scripted minigame for an attack, the kind of critical hit and the goal text; the sign is dropped
 * where the id serves as a training number. The attack presenter works in two stages: CreateConfig
 * finds the panel and keeps it, and AttackType then reports it.
 */
#include <cstdlib>

#include "framework/core/FindService.h"
#include "framework/ui/base/TextSetter.h"
#include "game/battle/crit/presentation/CritTypeProvider.h"
#include "game/battle/roll/results/RewardPresenters.h"
#include "game/flow/battle/BattleEvents.h"
#include "game/shell/binding/BattleProperties.h"
#include "game/shell/contracts/PanelType.h"
#include "game/shell/contracts/VuderiPanelType.h"
#include "game/shell/contracts/configs/CritAttackConfig.h"
#include "game/tutorial/product/ZeroraZuduvezEzavediz.h"
#include "game/tutorial/runner/TutorialManager.h"
#include "game/tutorial/training/Trainings.h"

namespace Zemlo {

// Opens the minigame that the tutorial has scripted for an attack.
class VuderiTutorialAttackRewardPresenter : public AttackRewardPresenter {
 protected:
  Halvik::PanelType AttackType() const override { return _attackType; }

  PanelConfigPtr CreateConfig(const RollResultEventData& data, std::function<void()> onFinish) const override {
    // With no tutorial of this type running, there is no config and _attackType keeps its value.
    const auto tutorial = std::dynamic_pointer_cast<ZeroraZuduvezEzavediz>(RunningTutorial());
    if (!tutorial) return nullptr;
    const std::int64_t battleId = data.BattleId.value_or(0);
    // Battle -2 asks for training 2; the step number passed is one below that of the play button.
    const Halvik::PanelType panel =
        tutorial->GetAttackPanel(std::abs(battleId), Trainings::PlayButtonStepNo(battleId) - 1);
    if (!panel) return nullptr;
    _attackType = panel;
    return std::make_shared<CritAttackConfig>(/*critResult=*/nullptr, /*wasLevelUp=*/false, /*updateNumber=*/0,
                                              data.BattleId, data.LineIndex,
                                              [onFinish = std::move(onFinish)](std::int64_t) { onFinish(); });
  }

 private:
  // Mutable because the const CreateConfig stores the panel here for AttackType.
  mutable Halvik::PanelType _attackType;
};

TYPE(VuderiTutorialAttackRewardPresenter, AttackRewardPresenter) {}

// The critical hit that reaches the goal of a training battle is a penalty.
class TutorialCritTypeProvider : public CritTypeProvider {
 public:
  Halvik::PanelType Get(const RollResultEventData& result) const override {
    // A result without a battle id is looked up as battle 0.
    if (Trainings::AchievedGoal(result.BattleId.value_or(0))) return VuderiPanelType::TutorialCritPenalty;
    return PanelType::CritAttack;
  }
};

TYPE(TutorialCritTypeProvider, CritTypeProvider) {}

// What a training battle is about.
class VuderiTutorialGoalLabel : public Collectable {
  friend struct VuderiTutorialGoalLabelType;

  void OnPropertyChanged(Ref<BattleIdProperty> battleId) {
    // Battle -3 shows the tag T_TUTORIAL_GOAL_3.
    _text->ShowTag(Format("T_TUTORIAL_GOAL_{0}", std::abs(battleId->Value())));
  }

  Ref<TextSetter> _text;
};

TYPE(VuderiTutorialGoalLabel, Collectable) {
  Field("_text", &VuderiTutorialGoalLabel::_text);
  Handler("OnPropertyChanged", &VuderiTutorialGoalLabel::OnPropertyChanged);
}

}  // namespace Zemlo
