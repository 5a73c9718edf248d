#pragma once

#include "engine/scene/Component.h"
#include "minigames/arithmetic_run/model/DataProvider.h"

namespace Zemlo::ArithmeticRun {

class InputController;

class IPlayerMovement {
 public:
  virtual ~IPlayerMovement() = default;
  // Returns the speed for the next step, across and along the lane.
  virtual Vector2 GetSpeed(Vector2 previousSpeed, float maxSpeed, float maxAcceleration,
                           float maxDeceleration) const = 0;
};

// Runs forward and towards the finger. Steering costs forward speed.
class BaseForwardMovement : public Component, public IPlayerMovement {
 public:
  void Init(std::shared_ptr<IRoot> root);
  Vector2 GetSpeed(Vector2 previousSpeed, float maxSpeed, float maxAcceleration, float maxDeceleration) const override;

 private:
  friend struct BaseForwardMovementType;

  float _maxHorizontalSpeed = 0;
  std::shared_ptr<IRoot> _root;
  Ref<InputController> _inputController;
};

// Brakes to a stop.
class StopMovement : public IPlayerMovement {
 public:
  Vector2 GetSpeed(Vector2 previousSpeed, float maxSpeed, float maxAcceleration, float maxDeceleration) const override;
};

}  // namespace Zemlo::ArithmeticRun
