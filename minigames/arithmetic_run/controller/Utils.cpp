/*
 * Adds the offset that the current level computes for a point to the position of a linked
 * transform, which serves as the origin.
 */
#include "minigames/arithmetic_run/controller/Utils.h"

#include "engine/base/Type.h"
#include "engine/space/SpaceTransform.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/LevelController.h"

namespace Zemlo::ArithmeticRun::Controller {

TYPE(Utils, ArithmeticRunController) {
  Field("_worldPosition", &Utils::_worldPosition);
}

Vector3 Utils::GetGlobalTransformPosition(Vector3 localLevelPosition) const {
  const Vector3 origin = _worldPosition->Position();
  // Before Init has set the game there is no level to ask, so the bare origin is returned.
  return _game ? origin + _game->Level()->GetWorldPosition(localLevelPosition.Flat()) : origin;
}

}  // namespace Zemlo::ArithmeticRun::Controller
