#pragma once

#include <optional>

#include "engine/scene/Event.h"
#include "engine/space/SpaceWorld.h"
#include "minigames/arithmetic_run/model/GameplayContracts.h"

namespace Engine {
class SphereCollider;
}

namespace Zemlo::ArithmeticRun {

// A figure of an army. It keeps up with the army at once and slides sideways into its place.
class ArmyUnit : public SteppedComponent {
 public:
  // Its place in the formation. The figure starts in the middle of the army.
  void SetLocalPosition(Vector3 position);
  Vector3 WorldPosition() const;  // of its place in the formation
  void ChangeBehaviour(ArmyUnitState state) { OnBehaviourChanged.Invoke(state); }
  SphereCollider* Collider() const;

  Event<ArmyUnitState> OnBehaviourChanged;

 protected:
  void Step(float seconds) override;

 private:
  friend struct ArmyUnitType;

  float Ratio();

  Vector3 _targetPosition;
  Vector3 _shownPosition;       // in the world
  std::optional<float> _ratio;  // the part of the remaining way that it covers in a step
  mutable Ref<SphereCollider> _collider;
};

}  // namespace Zemlo::ArithmeticRun
