#pragma once

#include "minigames/arithmetic_run/controller/ArithmeticRunController.h"

namespace Engine {
class SpaceBody;
class SpaceTransform;
}  // namespace Engine

namespace Zemlo::ArithmeticRun {

// Lets the army run on with its last speed once the level is decided.
class PhysicsController : public ArithmeticRunController {
 public:
  // Those of the player's view, or else those of the scene.
  SpaceBody* Rigidbody() const;
  SpaceTransform* Player() const;

 protected:
  void Init(Controller::Game& game) override;
  void StepLevel(float seconds) override;
  int StepOrder() const override { return static_cast<int>(RunStepOrder::Physics); }

 private:
  friend struct PhysicsControllerType;

  void SetSimulationMode();

  Ref<SpaceBody> _rigidbody;
  Ref<SpaceTransform> _playerModel;
  Ref<Controller::Game> _game;
};

}  // namespace Zemlo::ArithmeticRun
