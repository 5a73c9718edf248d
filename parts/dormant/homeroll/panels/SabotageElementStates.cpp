/*
 * Shows which elements of a restaurant are destroyed and lets the player repair the ones at home.
 * The enemy's element reads its state each time it is enabled and doesn't follow later changes;
 * the player's own element also listens to the mini-games and the player data. A repair click only
 * sends the request, since the switches change in Refresh alone.
 */
#include "engine/base/Type.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/dormant/homeroll/HomeRollController.h"

// The elements of a restaurant, numbered from 1.

namespace Parts {

// An element of the restaurant that the player may sabotage.
class EnemySabotageElementState : public Component {
 protected:
  void OnEnable() override {
    const auto* controller = PartsContainer::Get<HomeRollController>();
    _isDestroyed = controller != nullptr && controller->IsElementDestroyedInEnemyRestaurant(_slotId);
  }

 private:
  friend struct EnemySabotageElementStateType;

  std::int32_t _slotId = 0;
  BoolMultiSwitchProperty _isDestroyed;
};

// An element of the player's own restaurant, which can be repaired.
class PlayerHomeSabotageElementState : public Component {
 public:
  void OnClickRepair();

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct PlayerHomeSabotageElementStateType;

  void Refresh();

  std::int32_t _slotId = 0;
  BoolMultiSwitchProperty _isDestroyed;
  BoolMultiSwitchProperty _canAffordRepair;
  Ref<TextSetter> _repairCostText;
  BoolMultiSwitchProperty _repairAnimationSwitch;
  BoolMultiSwitchProperty _destroyAnimationSwitch;

  // What the last Refresh saw. It starts as false, so an element that is already destroyed when
  // first shown still sets the destroy switch, while an intact one changes neither switch.
  bool _prevStateDestroyed = false;
  bool _isRepairing = false;  // a request is on its way
};

TYPE(EnemySabotageElementState, Component) {
  Field("_slotId", &EnemySabotageElementState::_slotId);
  Field("_isDestroyed", &EnemySabotageElementState::_isDestroyed);
}
TYPE(PlayerHomeSabotageElementState, Component) {
  Field("_slotId", &PlayerHomeSabotageElementState::_slotId);
  Field("_isDestroyed", &PlayerHomeSabotageElementState::_isDestroyed);
  Field("_canAffordRepair", &PlayerHomeSabotageElementState::_canAffordRepair);
  Field("_repairCostText", &PlayerHomeSabotageElementState::_repairCostText).Optional();
  Field("_repairAnimationSwitch", &PlayerHomeSabotageElementState::_repairAnimationSwitch);
  Field("_destroyAnimationSwitch", &PlayerHomeSabotageElementState::_destroyAnimationSwitch);
  Handler("OnClickRepair", &PlayerHomeSabotageElementState::OnClickRepair);
}

void PlayerHomeSabotageElementState::OnEnable() {
  Refresh();
  if (auto* controller = PartsContainer::Get<HomeRollController>()) {
    controller->OnChangedPlayerMiniGames().Subscribe(this, &PlayerHomeSabotageElementState::Refresh);
    // Needed besides the mini-games, because what the player can afford may change while the
    // element stays destroyed.
    controller->OnChangedPlayerData().Subscribe(this, &PlayerHomeSabotageElementState::Refresh);
  }
}

void PlayerHomeSabotageElementState::OnDisable() {
  if (auto* controller = PartsContainer::Get<HomeRollController>()) {
    controller->OnChangedPlayerMiniGames().Unsubscribe(this, &PlayerHomeSabotageElementState::Refresh);
    controller->OnChangedPlayerData().Unsubscribe(this, &PlayerHomeSabotageElementState::Refresh);
  }
}

void PlayerHomeSabotageElementState::Refresh() {
  const auto* controller = PartsContainer::Get<HomeRollController>();
  if (controller == nullptr) return;
  const bool isDestroyed = controller->IsElementDestroyedInPlayerRestaurant(_slotId);
  _isDestroyed = isDestroyed;
  // Cost and affordability are updated only while the element is destroyed; after a repair they
  // keep their last values.
  if (isDestroyed) {
    if (_repairCostText) _repairCostText->SetText(controller->GetSabotageRepairCost(_slotId));
    _canAffordRepair = controller->CanAffordSabotageRepairCost(_slotId);
  }
  // Either event can call this with nothing changed here, and the animation switches are then left
  // alone. From false to true the destroy switch goes on and the repair switch off; from true to
  // false it is the other way round.
  if (std::exchange(_prevStateDestroyed, isDestroyed) == isDestroyed) return;
  _destroyAnimationSwitch = isDestroyed;
  _repairAnimationSwitch = !isDestroyed;
}

void PlayerHomeSabotageElementState::OnClickRepair() {
  auto* controller = PartsContainer::Get<HomeRollController>();
  // The sequence of the tests matters: without a controller the flag stays false, so a later click
  // still works. With one, the first click sets it and further clicks return until the request
  // ends.
  if (controller == nullptr || std::exchange(_isRepairing, true)) return;
  const Promise<> repaired = controller->RepairSabotage(_slotId);
  // Success and failure both clear the flag, or a failed request would leave the button blocked.
  repaired.Then(this, [this] { _isRepairing = false; });
  repaired.Catch(this, [this] { _isRepairing = false; });
}

}  // namespace Parts
