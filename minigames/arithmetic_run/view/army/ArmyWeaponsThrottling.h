#pragma once

#include "minigames/arithmetic_run/view/army/ArmyView.h"

namespace Zemlo::ArithmeticRun {

// Decides which units carry the player's weapon, beginning in front.
class ArmyWeaponsThrottling : public Component {
 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct ArmyWeaponsThrottlingType;

  void Apply();

  Ref<ArmyView> _army;
};

}  // namespace Zemlo::ArithmeticRun
