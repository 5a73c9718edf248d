/*
 * Keeps the switch of a collect button up to date and passes clicks to the controller, with the
 * button's world position as the start point for the soft currency.
 */
#include "parts/dormant/cooking/view/idle/IdleCollectButton.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Parts {

TYPE(IdleCollectButton, Component) {
  Field("_anythingToClaim", &IdleCollectButton::_anythingToClaim);
  // Collect is virtual, so this one handler reaches the override of the derived button.
  Handler("Collect", &IdleCollectButton::Collect);
}
TYPE(HomeIdleCollectButton, IdleCollectButton) {}
TYPE(BattleIdleClaimButton, IdleCollectButton) {}

void IdleCollectButton::RefreshData() {
  const auto* controller = Controller();
  // A missing controller counts as nothing to claim.
  _anythingToClaim = controller != nullptr && HasAnythingToClaim(*controller);
}

void HomeIdleCollectButton::Collect() {
  if (auto* controller = Controller()) controller->CollectHomeIdleInstant(Host().Rect().WorldPosition());
}

void BattleIdleClaimButton::Collect() {
  if (auto* controller = Controller()) controller->CollectBattleIdle(Host().Rect().WorldPosition());
}

}  // namespace Parts
