/*
 * Moves a figure to its place in the formation. SetLocalPosition stores the place and puts the
 * figure at its parent's origin; each Step then takes over Y and Z of the goal and closes a part
 * of the gap in X.
 */
#include "minigames/arithmetic_run/view/army/ArmyUnit.h"

#include "engine/base/Type.h"
#include "engine/space/Collider.h"
#include "engine/space/SpaceTransform.h"
#include "minigames/arithmetic_run/model/Numbers.h"

namespace Zemlo::ArithmeticRun {

TYPE(ArmyUnit, SteppedComponent) {
  Event("onBehaviourChanged", &ArmyUnit::OnBehaviourChanged);
  Requires<SpaceTransform>();
}

void ArmyUnit::SetLocalPosition(Vector3 position) {
  _targetPosition = position;
  SpaceTransform& place = *SpaceTransform::Of(Host());
  place.SetPosition({});
  _shownPosition = place.WorldPosition();
}

Vector3 ArmyUnit::WorldPosition() const {
  const SpaceTransform* parent = SpaceTransform::Of(Host())->Parent();
  return parent == nullptr ? _targetPosition : parent->ToWorld(_targetPosition);
}

SphereCollider* ArmyUnit::Collider() const {
  // While no collider is found, each call searches again.
  if (!_collider) _collider = Host().GetComponentInChildren<SphereCollider>(true);
  return _collider.Get();
}

float ArmyUnit::Ratio() {
  // Drawn once for each unit, so neighbours slide at different speeds.
  if (!_ratio) _ratio = LevelRandom().Float(0.1f, 0.5f);
  return *_ratio;
}

void ArmyUnit::Step(float /*seconds*/) {
  const Vector3 goal = WorldPosition();
  // With a ratio of 0.5 and a goal 4 away, X goes to 2, 3, 3.5 and so on.
  _shownPosition = {_shownPosition.X + (goal.X - _shownPosition.X) * Ratio(), goal.Y, goal.Z};
  SpaceTransform::Of(Host())->SetWorldPosition(_shownPosition);
}

}  // namespace Zemlo::ArithmeticRun
