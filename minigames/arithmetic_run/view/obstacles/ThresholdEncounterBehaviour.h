#pragma once

#include "framework/ui/progress/ProgressBarBase.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "minigames/arithmetic_run/view/obstacles/ObstacleBehaviour.h"

namespace Engine {
class Collider;
}
namespace Zemlo {
class AnimatedCounter;
}

namespace Zemlo::ArithmeticRun {

class ThresholdEncounterBehaviour : public ObstacleBehaviour<IThresholdEncounterData> {
 public:
  void StartEncounter();
  void ResolveWeaponProjectile(const Ref<Engine::Collider>& collider);

  // Shows what the player has left of the threshold. The promise resolves when that has been counted.
  Promise<> OnResolved(std::int32_t newThreshold);
  float GetScoreAnimationDuration() const { return _isInstant ? 0 : _scoreChangeDuration; }
  Engine::Collider* Collider() const;

 protected:
  void SetupInternal(std::shared_ptr<IThresholdEncounterData> data) override;
  void Step(float seconds) override;

 private:
  friend struct ThresholdEncounterBehaviourType;

  void ShowThreshold();
  void ShowProgress(std::int32_t threshold);
  static ThresholdEncounterState StateWith(std::int32_t threshold);

  MultiSwitchProperty<ThresholdEncounterState> _state;
  Ref<AnimatedCounter> _thresholdCounter;
  Ref<ProgressBarBase> _progressBar;
  Ref<SpaceTransform> _colliderTransform;  // becomes as wide as the lane
  bool _isInstant = false;
  float _scoreChangeDuration = 2;

  std::shared_ptr<IThresholdEncounterData> _data;
  float _initialThreshold = 0;
  mutable Ref<Engine::Collider> _collider;
  // While the threshold is counted down. Measured in steps, because the player waits for it.
  Promise<> _counted = Promise<>::Resolved();
  float _countingTime = 0;
  std::int32_t _newThreshold = 0;
};

}  // namespace Zemlo::ArithmeticRun
