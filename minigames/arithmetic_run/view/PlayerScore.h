/*
 * Declares a score display that also takes part in applying score changes: while _isAnimating is
 * set, AllChangesApplied returns false, so whoever asks can tell that the number is still moving.
 */
#pragma once

#include "framework/ui/switches/MultiSwitchProperty.h"
#include "minigames/arithmetic_run/controller/ChangesEmitter.h"
#include "minigames/arithmetic_run/model/GameplayContracts.h"

namespace Zemlo {
class AnimatedCounter;
}

namespace Zemlo::ArithmeticRun {

class PlayerScoreController;

// Shows the size of the player's army as a number.
class PlayerScore : public Component, public IChangesApplier {
 public:
  bool AllChangesApplied() const override { return !_isAnimating; }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct PlayerScoreType;

  void OnScoreChanged(PlayerScoreChanged& change);
  void SetScore(std::int32_t score, float duration);
  void OnAnimationFinished();

  MultiSwitchProperty<bool> _showScore;
  Ref<AnimatedCounter> _scoreCounter;
  Ref<PlayerScoreController> _playerScoreController;
  // False at first, so a display that has not animated yet does not hold anything up.
  bool _isAnimating = false;
};

}  // namespace Zemlo::ArithmeticRun
