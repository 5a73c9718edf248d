/*
 * Declares the view of a weapon pickup, which holds the shared data and redraws from it after each
 * collision handed to the controller.
 */
#pragma once

#include "framework/ui/switches/MultiSwitchProperty.h"
#include "minigames/arithmetic_run/view/obstacles/ObstacleBehaviour.h"

namespace Engine {
class Collider;
class Label;
}  // namespace Engine

namespace Zemlo::ArithmeticRun {

// A weapon that lies on the lane.
class WeaponPickupBehaviour : public ObstacleBehaviour<IWeaponPickupData> {
 public:
  void OnPlayerCollision(const Ref<Engine::Collider>& collider);
  void OnProjectileCollision(const Ref<Engine::Collider>& collider);

  Engine::Collider* Collider() const { return _collider.Get(); }

 protected:
  void SetupInternal(std::shared_ptr<IWeaponPickupData> data) override;

 private:
  friend struct WeaponPickupBehaviourType;

  // Needs _data; the collision handlers check it before they call the controller.
  void Refresh();

  MultiSwitchProperty<WeaponPickupState> _state;
  MultiSwitchProperty<WeaponPickupMode> _mode;
  Ref<Label> _value;
  Ref<SceneObject> _weaponSlot;
  // Passed to the controller on player contact; projectile hits go without it.
  float _scoreChangeDuration = 0.4f;
  Ref<Engine::Collider> _collider;
  std::shared_ptr<IWeaponPickupData> _data;
};

}  // namespace Zemlo::ArithmeticRun
