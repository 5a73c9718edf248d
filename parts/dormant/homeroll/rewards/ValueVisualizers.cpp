/*
 * Shows a number for a set time and resolves the promise at once, without waiting for the display
 * to end. The attack, energy and shield visualizers use this unchanged; the soft currency one
 * takes its amount from the controller and sets a switch before it hands over to the base method.
 */
#include "parts/dormant/homeroll/rewards/ValueVisualizers.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/dormant/homeroll/HomeRollController.h"

namespace Parts {

TYPE(SimpleValueVisualizer, HomeRollRewardVisualizer) {
  Field("_amount", &SimpleValueVisualizer::_amount).Optional();
  Field("_hideAfterSeconds", &SimpleValueVisualizer::_hideAfterSeconds);
  Field("_rewardPosition", &SimpleValueVisualizer::_rewardPosition).Optional();
}
TYPE(AttackVisualizer, SimpleValueVisualizer) {}
TYPE(EnergyVisualizer, SimpleValueVisualizer) {}
TYPE(ShieldVisualizer, SimpleValueVisualizer) {}
TYPE(SoftCurrencyVisualizer, SimpleValueVisualizer) {
  Field("_wasPickyClient", &SoftCurrencyVisualizer::_wasPickyClient);
}

Promise<std::optional<Vector2>> SimpleValueVisualizer::ShowReward(const HomeRollResultEventData& result) {
  ShowFor(_hideAfterSeconds);
  // Without a text or a move the text stays as it was, but the object is still shown and the
  // promise still resolves.
  if (_amount && result.Move) _amount->SetText(GetAmount(*result.Move));
  return Promise<std::optional<Vector2>>::Resolved(RewardsPosition());
}

std::optional<Vector2> SimpleValueVisualizer::RewardsPosition() const {
  return (_rewardPosition ? *_rewardPosition : Host()).Rect().WorldPosition();
}

Promise<std::optional<Vector2>> SoftCurrencyVisualizer::ShowReward(const HomeRollResultEventData& result) {
  const auto slots = result.Move ? result.Move->Slots : nullptr;
  const auto isPickyClient = [](HomeRollResult symbol) { return symbol == HomeRollResult::PickyClient; };
  // all_of is true for an empty range, so without the check a move with no symbols would count as
  // all picky clients.
  _wasPickyClient = slots && !slots->Value().empty() && std::ranges::all_of(slots->Value(), isPickyClient);
  return SimpleValueVisualizer::ShowReward(result);
}

std::int64_t SoftCurrencyVisualizer::GetAmount(const HomeMove&) const {
  const auto* controller = PartsContainer::Get<HomeRollController>();
  return controller == nullptr ? 0 : controller->GetLastSoftCurrencyChange();
}

}  // namespace Parts
