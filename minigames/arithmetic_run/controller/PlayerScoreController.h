#pragma once

#include "framework/core/ICustomService.h"
#include "minigames/arithmetic_run/controller/ArithmeticRunController.h"
#include "minigames/arithmetic_run/controller/ChangesEmitter.h"

namespace Zemlo::ArithmeticRun {

// The only way to change the score, which is the size of the army.
class PlayerScoreController : public ArithmeticRunController, public ICustomService {
 public:
  IChangesEmitter<PlayerScoreChanged>& ScoreChanges() { return _scoreChanges; }
  const IChangesEmitter<PlayerScoreChanged>& ScoreChanges() const { return _scoreChanges; }
  std::int32_t Score() const { return Data() == nullptr ? 0 : Data()->Player()->Score(); }
  bool ShowScore() const { return StaticLevel() != nullptr && StaticLevel()->ShowScore(); }

  // Each returns the change that was really made: the score is never negative, nor above the level's maximum. Decimals
  // are dropped. Views show the change for `animationDuration` seconds.
  std::int32_t TryAddScore(std::int32_t score, float animationDuration = 0);
  std::int32_t TryMultiplyScore(float factor, float animationDuration = 0);
  std::int32_t TryDivideScore(float divisor, float animationDuration = 0);  // 0 changes nothing

 protected:
  void Init(Controller::Game& game) override;
  void OnDestroy() override;

 private:
  std::int32_t GetScore(double newScore) const;
  std::int32_t Apply(double newScore, float animationDuration);

  ChangesEmitter<PlayerScoreChanged> _scoreChanges;
};

}  // namespace Zemlo::ArithmeticRun
