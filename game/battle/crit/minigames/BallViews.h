#pragma once

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"

namespace Zemlo {

// Somebody or something that can take the ball of its scene.
class BallTaking : public Component {
 public:
  void Take(bool instant) const;

 private:
  friend struct BallTakingType;
  Ref<SceneObject> _target;  // where the ball goes
};

// Turns the ball while it rolls.
class BallRollingView : public Component {
 public:
  // `speed` is the way of one step.
  void SetupVelocity(Vector2 direction, float speed) const;

 private:
  friend struct BallRollingViewType;
  Ref<SceneObject> _ball;
  float _rotationMultiplier = 1;  // degrees for each unit of the way
};

}  // namespace Zemlo
