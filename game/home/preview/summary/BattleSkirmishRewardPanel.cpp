/*
 * Shows the energy grant of the battle given in the config and lets the player claim it. Setup
 * stores the battle's id in a property, and ClaimSkirmishEnergy later compares it with the battle
 * whose energy can be collected now. Claiming and the end of the timer both close the popup.
 */
#include "engine/scene/SceneObject.h"
#include "framework/ui/base/TextSetter.h"
#include "game/flow/GameServices.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/session/Setup.h"
#include "game/shell/binding/BattleProperties.h"
#include "game/shell/contracts/configs/BattleSkirmishRewardPanelConfig.h"
#include "game/shell/panels/HomePopup.h"
#include "parts/core/counters/HeldUpdate.h"
#include "parts/core/counters/PlayerStats.h"

namespace Zemlo {

// Offers the free energy that a battle grants once.
class BattleSkirmishRewardPanel : public HomePopup {
  friend struct BattleSkirmishRewardPanelType;

  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    HomePopup::Setup(config, tabIndex);
    const auto* own = dynamic_cast<const BattleSkirmishRewardPanelConfig*>(config.get());
    // A config of another type gives battle 0 rather than failing.
    _battleId->SetValue(own == nullptr ? 0 : own->BattleId);
    const auto battle = FindBattle(_battleId->Value());
    const bool isTournament = battle && battle->Type() == BattleType::Tournament;
    _title->ShowTag(isTournament ? "T_SKIRMISH_REWARD_TOURNAMENT" : "T_SKIRMISH_REWARD");
    const auto& setup = Live().Setup;
    _energyValue->SetText(setup ? setup->SkirmishEnergy.Value() : 0);
  }

  void ClaimSkirmishEnergy() {
    IBattleLogic& logic = *GameServices::BattleLogic();
    // If the energy to collect is no longer that of this battle, no request is sent and the popup
    // just closes.
    if (logic.CanSkirmishEnergyBeCollected() == _battleId->Value()) {
      // The position is read now because the popup closes below, possibly before the answer; the
      // callback uses nothing of the panel.
      logic.ClaimSkirmishEnergy([start = _energyValue->Host().Rect().WorldPosition()](ServerAnswer answer) {
        HeldUpdate<EnergyUpdateDelay, EnergyUpdateExecute>(answer).Release(start);
      });
    }
    ForceClose();
  }
  void OnTimerEnded() { ForceClose(); }

  Ref<BattleIdProperty> _battleId;
  Ref<TextSetter> _energyValue;
  Ref<TextSetter> _title;
};

TYPE(BattleSkirmishRewardPanel, HomePopup) {
  Field("_battleId", &BattleSkirmishRewardPanel::_battleId);
  Field("_energyValue", &BattleSkirmishRewardPanel::_energyValue);
  Field("_title", &BattleSkirmishRewardPanel::_title);
  Handler("ClaimSkirmishEnergy", &BattleSkirmishRewardPanel::ClaimSkirmishEnergy);
  Handler("OnTimerEnded", &BattleSkirmishRewardPanel::OnTimerEnded);
}

}  // namespace Zemlo
