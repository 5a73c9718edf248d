/*
 * Connects an army view with its controller and works out how many units a score is worth and
 * where they stand. ShowScore converts the score through the amount provider and raises the result
 * as an event. Both providers are looked up on the view's own object: the one for positions is
 * required, the one for amounts is optional, and without it a score counts as that many units.
 */
#include "minigames/arithmetic_run/view/army/ArmyView.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

#include "engine/base/Type.h"
#include "engine/space/SpaceTransform.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/model/Numbers.h"

namespace Zemlo::ArithmeticRun {

TYPE(ArmyView, SteppedComponent) {
  Field("_unitsParent", &ArmyView::_unitsParent);
  Field("_unitTemplate", &ArmyView::_unitTemplate);
}
TYPE(CircleBasedPositionProvider, Component) {
  Field("_radiusStep", &CircleBasedPositionProvider::_radiusStep);
  Field("_positionsPerRadius", &CircleBasedPositionProvider::_positionsPerRadius);
}
TYPE(PlayerUnitsAmountProvider, Component) {}

void ArmyView::OnEnable() {
  SteppedComponent::OnEnable();
  _armyController = std::make_unique<ArmyController>(*this);
}

void ArmyView::OnDisable() {
  SteppedComponent::OnDisable();
  // Cleared while the controller still exists and the view can still answer it.
  if (_armyController != nullptr) _armyController->Clear();
  _armyController = nullptr;
}

IUnitsPositionProvider& ArmyView::UnitsPositionProvider() const {
  auto* provider = Host().GetComponent<IUnitsPositionProvider>();
  if (provider == nullptr) throw std::logic_error("an army needs positions for its units");
  return *provider;
}

const IUnitsAmountProvider* ArmyView::UnitsAmountProvider() const {
  return Host().GetComponent<IUnitsAmountProvider>();
}

std::int32_t ArmyView::GetCollisionsCount(const Collider& obstacle, bool playOnUnitDeadAnimation) {
  return _armyController == nullptr ? 0 : _armyController->RemoveTouchingUnits(obstacle, playOnUnitDeadAnimation);
}

void ArmyView::ShowScore(std::int64_t score) {
  const IUnitsAmountProvider* amounts = UnitsAmountProvider();
  _onScoreChanged.Raise(amounts == nullptr ? score : amounts->GetCurrentAmount(score));
}

void ArmyView::SetUnitsState(ArmyUnitState state) {
  // Asking for the current state again ends here, so callers may repeat the request in every step.
  if (_armyController == nullptr || _armyController->CurrentUnitsState() == state) return;
  _armyController->SetCurrentUnitsState(state);
}

Vector3 CircleBasedPositionProvider::CreatePosition(std::int32_t activeUnits) {
  // With the defaults this is 0.13 times the square root of the count: 0 for no units, 0.65 for 25
  // and 1.3 for 100. The area grows in proportion to the count, so the army stays about equally
  // dense.
  const float radius = _radiusStep * std::pow(static_cast<float>(activeUnits), 1 / _positionsPerRadius);
  const float angle = LevelRandom().Float() * 2 * std::numbers::pi_v<float>;
  return {radius * std::sin(angle), 0, radius * std::cos(angle)};
}

std::int32_t PlayerUnitsAmountProvider::ArmyMaxSize() const {
  constexpr std::int32_t Default = 100;
  const auto* player = FindInGame(&Controller::Game::Player);
  return player == nullptr ? Default : player->ArmyMaxSize();
}

std::int32_t PlayerUnitsAmountProvider::ArmySpawnUnitThreshold() const {
  const auto* player = FindInGame(&Controller::Game::Player);
  // Never below 1, because GetCurrentAmount divides by it.
  return player == nullptr ? 1 : std::max(player->ArmySpawnUnitThreshold(), 1);
}

std::int64_t PlayerUnitsAmountProvider::GetCurrentAmount(std::int64_t score) const {
  if (score < 1) return 0;
  // Rounds up, so that a small rest still shows a unit. With a threshold of 10 and a maximum of
  // 100, a score of 1 gives 1 unit, 25 gives 3, and 5000 would give 500 but is cut to 100.
  const float amount = std::ceil(static_cast<float>(score) / static_cast<float>(ArmySpawnUnitThreshold()));
  return std::min(static_cast<std::int64_t>(amount), std::int64_t{ArmyMaxSize()});
}

}  // namespace Zemlo::ArithmeticRun
