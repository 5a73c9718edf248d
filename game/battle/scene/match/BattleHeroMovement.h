#pragma once

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace Zemlo {

// Keeps an idle player wandering around.
class BattleHeroMovement : public Component {
 public:
  struct MovementAreaMargins {
    float Up = 0, Down = 0, Left = 0, Right = 0;
  };
  // A move takes a random multiple of the step, in seconds.
  struct MoveTime {
    int MinMultiplier = 1;
    int MaxMultiplier = 2;  // exclusive
    float TimeStep = 1;
  };

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct BattleHeroMovementType;

  void Move();

  Ref<SceneObject> _targetToMove;
  MovementAreaMargins _movementAreaMargins;
  MoveTime _moveTime;
  float _maxMovementInterval = 0;  // seconds

  TweenSequence _moveSequence;
};

}  // namespace Zemlo
