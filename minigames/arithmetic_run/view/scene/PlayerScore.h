#pragma once

#include "engine/space/SpaceWorld.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "minigames/arithmetic_run/controller/ChangesEmitter.h"
#include "minigames/arithmetic_run/model/GameplayContracts.h"

namespace Zemlo {
class AnimatedCounter;
}

namespace Zemlo::ArithmeticRun {

class PlayerScoreController;

// Shows the size of the player's army as a number.
class PlayerScore : public SteppedComponent, public IChangesApplier {
 public:
  bool AllChangesApplied() const override { return _countingTime <= 0; }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void Step(float seconds) override { _countingTime -= seconds; }

 private:
  friend struct PlayerScoreType;

  void OnScoreChanged(PlayerScoreChanged& change);
  void SetScore(std::int32_t score, float duration);

  MultiSwitchProperty<bool> _showScore;
  Ref<AnimatedCounter> _scoreCounter;
  Ref<PlayerScoreController> _playerScoreController;
  // Counted in steps, because the end of a level depends on it.
  float _countingTime = 0;
};

}  // namespace Zemlo::ArithmeticRun
