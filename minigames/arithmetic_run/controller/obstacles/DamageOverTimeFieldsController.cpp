/*
 * Turns the time spent in damage fields into lost units and a lower top speed. Entering and
 * leaving a field change the list of active fields, a running sum of their damage per second and
 * the speed limit. The level step multiplies that sum by the elapsed time and charges whole units,
 * carrying the fraction over to later steps.
 */
#include "minigames/arithmetic_run/controller/obstacles/DamageOverTimeFieldsController.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Type.h"
#include "minigames/arithmetic_run/controller/PlayerPositionController.h"
#include "minigames/arithmetic_run/controller/PlayerScoreController.h"
#include "minigames/arithmetic_run/controller/analytics/AnalyticsController.h"
#include "minigames/arithmetic_run/model/Numbers.h"
#include "minigames/arithmetic_run/view/obstacles/ObstacleViews.h"

namespace Zemlo::ArithmeticRun {

TYPE(DamageOverTimeFieldsController, ObstaclesControllerBase) {}

void DamageOverTimeFieldsController::Init(Controller::Game& game) {
  ObstaclesController::Init(game);
  _activeFields.clear();
  _currentDamageOverPerSecond = 0;
  _damageToApply = 0;
}

void DamageOverTimeFieldsController::OnFieldEntered(const DamageOverTimeFieldBehaviour& fieldView) {
  const std::shared_ptr<DamageOverTimeField> field = GetData(fieldView);
  // A field that is already listed is ignored, because leaving removes one entry and subtracts its
  // damage once.
  if (field == nullptr || std::ranges::find(_activeFields, field, &ActiveField::Field) != _activeFields.end()) return;
  _activeFields.push_back({&fieldView, field});
  _currentDamageOverPerSecond += field->DamagePerSecond();
  UpdateSpeed();
  if (auto* analytics = Analytics())
    analytics->AddEvent(Controller::Analytics::DamageOverTimeFieldAnalyticsEvent(*field, Score().Score(), true));
}

void DamageOverTimeFieldsController::OnFieldLeft(const DamageOverTimeFieldBehaviour& fieldView) {
  // Searches by the view's address instead of GetData, which returns null once the spawner has
  // dropped the view. The entry holds the field itself, so its damage can still be subtracted.
  const auto active = std::ranges::find(_activeFields, &fieldView, &ActiveField::View);
  if (active == _activeFields.end()) return;
  const std::shared_ptr<DamageOverTimeField> field = active->Field;
  _activeFields.erase(active);
  _currentDamageOverPerSecond -= field->DamagePerSecond();
  UpdateSpeed();
  if (auto* analytics = Analytics())
    analytics->AddEvent(Controller::Analytics::DamageOverTimeFieldAnalyticsEvent(*field, Score().Score(), false));
}

void DamageOverTimeFieldsController::UpdateSpeed() {
  std::int32_t slow = 0;
  // With slows of 20 and 50 the modifier is 0.5. With no field left it returns to 1.
  for (const ActiveField& active : _activeFields) slow = std::max(slow, active.Field->SlowPercentage());
  PlayerPosition().SetMaxSpeedModifier(1 - static_cast<float>(slow) / 100);
}

void DamageOverTimeFieldsController::StepLevel(float seconds) {
  if (_currentDamageOverPerSecond == 0 && _damageToApply < 1) return;
  if (Data()->LevelState()->IsFinished()) return;
  // At 3 damage per second and steps of 0.25 seconds the sum goes 0.75, then 1.5, which costs one
  // unit and keeps 0.5.
  _damageToApply += seconds * static_cast<float>(_currentDamageOverPerSecond);
  const float whole = std::floor(_damageToApply);
  if (whole < 1) return;
  _damageToApply -= whole;
  Score().TryAddScore(-Truncate(whole));
}

}  // namespace Zemlo::ArithmeticRun
