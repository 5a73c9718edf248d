#pragma once

#include "minigames/arithmetic_run/controller/ArithmeticRunController.h"

namespace Engine {
class SpaceTransform;
}

namespace Zemlo::ArithmeticRun::Controller {

class Utils : public ArithmeticRunController {
 public:
  // Converts a position on the level, of which only X and Y count, for views that are not below the level.
  Vector3 GetGlobalTransformPosition(Vector3 localLevelPosition) const;

 protected:
  void Init(Game& game) override { _game = &game; }

 private:
  friend struct UtilsType;

  Ref<SpaceTransform> _worldPosition;  // the origin of the level
  Ref<Game> _game;
};

}  // namespace Zemlo::ArithmeticRun::Controller
