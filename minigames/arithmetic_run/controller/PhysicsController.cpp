/*
 * Keeps the player's body frozen while the level is undecided and hands it to the physics once the
 * level is finished. The state event switches the mode and passes on the last speed; after that,
 * each step either holds the forward speed or brakes the body. The body is looked up on each use,
 * so a player view that appears later takes precedence over the scene's own objects.
 */
#include "minigames/arithmetic_run/controller/PhysicsController.h"

#include "engine/base/Type.h"
#include "engine/space/SpaceBody.h"
#include "engine/space/SpaceTransform.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/LevelController.h"
#include "minigames/arithmetic_run/controller/LevelStateController.h"

namespace Zemlo::ArithmeticRun {

TYPE(PhysicsController, ArithmeticRunController) {
  Field("_rigidbody", &PhysicsController::_rigidbody).Optional();
  Field("_playerModel", &PhysicsController::_playerModel).Optional();
}

SpaceBody* PhysicsController::Rigidbody() const {
  const IPlayerView* view = _game ? _game->Level()->PlayerView() : nullptr;
  SpaceBody* body = view == nullptr ? nullptr : view->Rigidbody();
  return body == nullptr ? _rigidbody.Get() : body;
}

SpaceTransform* PhysicsController::Player() const {
  const IPlayerView* view = _game ? _game->Level()->PlayerView() : nullptr;
  SpaceTransform* place = view == nullptr ? nullptr : view->PhysicTransform();
  return place == nullptr ? _playerModel.Get() : place;
}

void PhysicsController::Init(Controller::Game& game) {
  _game = &game;
  if (SpaceTransform* player = Player()) {
    player->SetPosition({});
    player->SetRotation({});
  }
  game.LevelState()->GameStateChangedEvent().Subscribe(this, &PhysicsController::SetSimulationMode);
  // Applies the present state by hand, because the subscription only brings later changes.
  SetSimulationMode();
}

void PhysicsController::SetSimulationMode() {
  SpaceBody* body = Rigidbody();
  if (body == nullptr || Data() == nullptr) return;
  const bool isFinished = Data()->LevelState()->IsFinished();
  body->SetFrozen(!isFinished);
  body->SetSwept(isFinished);
  if (!isFinished) return;
  const Vector2 speed = Data()->Player()->Speed();
  // Sideways speed is in lane widths per second, so 0.2 on a lane of width 5 becomes 1 unit per
  // second. Speed along the lane is already in units.
  body->SetVelocity({speed.X * static_cast<float>(_game->Level()->LevelWidth()), 0, speed.Y});
}

void PhysicsController::StepLevel(float seconds) {
  SpaceBody* body = Rigidbody();
  const LevelResult result = Data()->LevelState()->Result();
  if (body == nullptr || result == LevelResult::Undecided) return;
  if (result == LevelResult::Victory && StaticLevel()->ContinueMovementAfterLevelFinished()) {
    body->SetVelocity({0, 0, Data()->Player()->Speed().Y});
  } else {
    const float friction = result == LevelResult::Victory ? 0.8f : 3;  // the winners run through the finish
    // Takes off a share of the velocity: with a step of 0.02 seconds, friction 3 leaves 94 percent
    // and 0.8 leaves 98.4 percent. The product must stay below 1, or the body would turn back.
    body->SetVelocity(body->Velocity() * (1 - friction * seconds));
  }
}

}  // namespace Zemlo::ArithmeticRun
