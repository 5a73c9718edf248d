#pragma once

#include <vector>

#include "minigames/arithmetic_run/controller/obstacles/ObstaclesController.h"

namespace Zemlo::ArithmeticRun {

class DamageOverTimeFieldBehaviour;

// Costs the player units and speed for as long as the army stands in a field. The damage of several fields adds up, but
// only the strongest slow applies.
class DamageOverTimeFieldsController
    : public ObstaclesController<DamageOverTimeField, IDamageOverTimeFieldData, DamageOverTimeFieldBehaviour> {
 public:
  void OnFieldEntered(const DamageOverTimeFieldBehaviour& fieldView);
  // Also applies to a view that is being removed. Ignored if the field was not entered.
  void OnFieldLeft(const DamageOverTimeFieldBehaviour& fieldView);

 protected:
  void Init(Controller::Game& game) override;
  void StepLevel(float seconds) override;
  int StepOrder() const override { return static_cast<int>(RunStepOrder::DamageFields); }

 private:
  struct ActiveField {
    const DamageOverTimeFieldBehaviour* View;  // only compared, never used
    std::shared_ptr<DamageOverTimeField> Field;
  };
  void UpdateSpeed();

  std::vector<ActiveField> _activeFields;
  std::int32_t _currentDamageOverPerSecond = 0;
  float _damageToApply = 0;  // the part of the damage that has not cost a unit yet
};

}  // namespace Zemlo::ArithmeticRun
