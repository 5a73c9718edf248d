#include "engine/scene/SceneObject.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/shell/binding/BattleProperties.h"
#include "game/tutorial/training/Trainings.h"

// Views that each show one fact about a fighter of a training battle.

namespace Zemlo {

// Mirrors a hero who ranks above the player, so that the others look at the player from both sides.
class LookAtPlayer : public Collectable {
  friend struct LookAtPlayerType;

  void OnPropertyChanged(Ref<PropertyBase> property) {
    const auto* fighter = dynamic_cast<const BattleDataFighterProperty*>(property.Get());
    if (fighter == nullptr || !fighter->Value()) return;
    const auto battle = Trainings::Get(fighter->Value()->BattleId);
    if (!battle || !battle->Goal) return;
    const bool isAhead = battle->GetTrainingPlace(fighter->Value()->CurrentScore) < battle->GetMyTrainingPlace();
    _target->Rect().SetScale({isAhead ? -1.f : 1.f, 1});
  }

  Ref<SceneObject> _target;
};

TYPE(LookAtPlayer, Collectable) {
  Field("_target", &LookAtPlayer::_target);
  Handler("OnPropertyChanged", &LookAtPlayer::OnPropertyChanged);
}

// 1 if the fighter is not a player.
class TrainingFighterIsDummySwitch : public Collectable {
  friend struct TrainingFighterIsDummySwitchType;

  void OnPropertyChanged(Ref<PropertyBase> property) {
    const auto* fighter = dynamic_cast<const BattleDataFighterProperty*>(property.Get());
    if (fighter != nullptr && fighter->Value()) _switch->SetState(fighter->Value()->Id < 0);
  }

  Ref<MultiSwitch> _switch;
};

TYPE(TrainingFighterIsDummySwitch, Collectable) {
  Field("_switch", &TrainingFighterIsDummySwitch::_switch);
  Handler("OnPropertyChanged", &TrainingFighterIsDummySwitch::OnPropertyChanged);
}

}  // namespace Zemlo
