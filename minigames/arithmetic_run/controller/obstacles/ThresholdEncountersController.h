#pragma once

#include <vector>

#include "minigames/arithmetic_run/controller/obstacles/ObstaclesController.h"

namespace Zemlo::ArithmeticRun {

class ThresholdEncounterBehaviour;

// Blocks the way until its threshold is paid with units or shot down.
class ThresholdEncountersController
    : public ObstaclesController<ThresholdEncounter, IThresholdEncounterData, ThresholdEncounterBehaviour> {
 public:
  // True while an encounter holds the player.
  bool IsAnyEncounterActive() const { return _isAnyEncounterActive; }
  IWeakObservable<EncounterActiveStateChangedData>& EncounterActiveStateChanged() {
    return _encounterActiveStateChanged;
  }

  // The player has reached the encounter. With a duration of 0, an army loses only the units that touch it.
  void ResolveEncounter(ThresholdEncounterBehaviour& view, float animationDuration);
  // Returns false if the projectile does not count.
  bool ResolveWeaponProjectile(const ThresholdEncounterBehaviour& view, WeaponProjectileBehaviour* projectile);
  void Cleanup() override;

 protected:
  void StepLevel(float seconds) override;
  int StepOrder() const override { return static_cast<int>(RunStepOrder::Obstacles); }

 private:
  struct Touched {
    std::shared_ptr<ThresholdEncounter> Encounter;
    Ref<ThresholdEncounterBehaviour> View;
  };
  void ResolveAsArmy(const Touched& touched);
  void Release();  // lets the player run on
  void SetActiveState(bool isActive, Ref<SpaceTransform> target);

  bool _isAnyEncounterActive = false;
  WeakEvent<EncounterActiveStateChangedData> _encounterActiveStateChanged;
  EncounterActiveStateChangedData _activeState;
  std::vector<Touched> _touchedInLastStep;
};

}  // namespace Zemlo::ArithmeticRun
