/*
 * Moves the player along the lane with an exchangeable movement and tells listeners about the new
 * position. In each step the current movement turns the old speed into a new one, which is stored
 * in the model and then used to move the player within the lane. Init registers the controller for
 * two service interfaces and selects the base movement; OnDestroy takes those registrations back.
 */
#include "minigames/arithmetic_run/controller/PlayerPositionController.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "minigames/arithmetic_run/controller/InputController.h"

namespace Zemlo::ArithmeticRun {

TYPE(PlayerPositionController, ArithmeticRunController) {
  Field("_baseMovement", &PlayerPositionController::_baseMovement);
}

void PlayerPositionController::Init(Controller::Game& /*game*/) {
  ServiceLocator& services = *Services::Core();
  // An existing service is kept, so this controller may end up registered for both interfaces, one
  // or neither.
  if (!services.HasService<IPlayerMovementController>()) services.AddSceneService<IPlayerMovementController>(this);
  if (!services.HasService<IPlayerPositionController>()) services.AddSceneService<IPlayerPositionController>(this);
  _inputController = services.GetService<InputController>();
  // Starts the input at the player's own place, so that the player does not steer before there is
  // any input.
  if (_inputController) _inputController->SetInputPosition(PlayerPosition().X);
  _baseMovement->Init(Root());
  _currentMovement = BaseMovement();
  AnnouncePosition();
}

void PlayerPositionController::OnDestroy() {
  ArithmeticRunController::OnDestroy();
  const auto remove = [this]<class T>(T* service) {
    // Removes a service only if it is this controller, because another one may hold the
    // registration.
    if (service == this) Services::Core()->RemoveService<T>(service);
  };
  remove(FindService<IPlayerMovementController>());
  remove(FindService<IPlayerPositionController>());
}

std::shared_ptr<const IPlayerMovement> PlayerPositionController::BaseMovement() const {
  // The aliasing constructor with an empty owner yields a pointer that never deletes the
  // component.
  return {std::shared_ptr<void>(), _baseMovement.Get()};
}

Vector2 PlayerPositionController::PlayerSpeed() const {
  return Data() == nullptr ? Vector2() : Data()->Player()->Speed();
}
Vector2 PlayerPositionController::PlayerPosition() const {
  return Data() == nullptr ? Vector2() : Data()->Player()->LevelPosition();
}

void PlayerPositionController::SetPlayerMovement(std::shared_ptr<const IPlayerMovement> movement) {
  _currentMovement = std::move(movement);
  _currentMovementChangedEvent.Raise();
}

void PlayerPositionController::SetDefaultMovement() {
  // Drops the input position left from before, which would otherwise pull the player sideways as
  // soon as running resumes.
  if (_inputController) _inputController->SetInputPosition(PlayerPosition().X);
  SetPlayerMovement(BaseMovement());
}

bool PlayerPositionController::IsStopped() const {
  // Goes by type, not speed: a StopMovement counts as stopped even while the player is still
  // braking.
  return dynamic_cast<const StopMovement*>(_currentMovement.get()) != nullptr;
}

void PlayerPositionController::SetMaxSpeedModifier(float modifier) {
  if (Data() != nullptr) Data()->Player()->SetMaxSpeedModifier(modifier);
}

void PlayerPositionController::StepLevel(float seconds) {
  const ILevelState& state = *Data()->LevelState();
  if (!state.IsStarted() || state.IsFinished() || _currentMovement == nullptr) return;
  Gameplay::IPlayer& player = *Data()->Player();
  const std::shared_ptr<const IStaticPlayer> settings = StaticLevel()->Player();
  player.SetSpeed(_currentMovement->GetSpeed(player.Speed(), settings->MaxSpeed() * player.MaxSpeedModifier(),
                                             settings->Acceleration(), settings->Deceleration()));
  // Uses the speed just stored. At 5 units per second, a step of 0.02 seconds adds 0.1 along the
  // lane.
  SetPosition(player.LevelPosition() + player.Speed() * seconds);
}

void PlayerPositionController::SetPosition(Vector2 position) {
  constexpr float SmallestWay = 1e-5f;
  Gameplay::IPlayer& player = *Data()->Player();
  // The radius is a share of the lane width: 0.1 keeps X between 0.1 and 0.9. It must not exceed
  // 0.5, since std::clamp needs ordered bounds.
  position = {std::clamp(position.X, player.Radius(), 1 - player.Radius()),
              std::clamp(position.Y, 0.f, static_cast<float>(StaticLevel()->Length()))};
  if (Distance(position, player.LevelPosition()) < SmallestWay) return;
  player.SetLevelPosition(position);
  _playerPositionChangedEvent.Raise();
}

}  // namespace Zemlo::ArithmeticRun
