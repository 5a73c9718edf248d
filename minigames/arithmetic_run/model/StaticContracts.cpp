/*
 * Names the values of the run's enums and derives the player's physics transform from its body.
 */
#include "minigames/arithmetic_run/model/StaticContracts.h"

#include "engine/base/Enum.h"
#include "engine/space/SpaceBody.h"
#include "engine/space/SpaceTransform.h"

namespace Zemlo::ArithmeticRun {

// The alias ties a second spelling to Unused; C++ reserves identifiers with a double underscore.
ENUM(ObstacleType, ArithmeticGate, ThresholdEncounter, DamageOverTimeField, Unused, BonusBar, WeaponPickup, Crowd)
    .Alias("__UNUSED", ObstacleType::Unused);
ENUM(WeaponPickupMode, DestroyToCollect, CollectByCollision, DestroyToCollectOrByCollision);
ENUM(CrowdSpawnPositionsType, Rectangle, Circle);

// A view without a body gives null, so callers must check.
SpaceTransform* IPlayerView::PhysicTransform() const {
  return Rigidbody() == nullptr ? nullptr : SpaceTransform::Of(Rigidbody()->Host());
}

}  // namespace Zemlo::ArithmeticRun
