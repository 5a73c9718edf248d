/*
 * Plays animations in answer to game events. The base class restarts an animation by switching its
 * object off and on, and the templates connect it to the events hub or to an observable while the
 * component is enabled. Each subclass supplies the condition and, for an observable, the source.
 * PlayPlayerMoveLeftRightAnimation stands apart: it follows the player's position itself and turns
 * it into two animator parameters.
 */
#include "minigames/arithmetic_run/view/effects/PlayAnimationEvents.h"

#include <cmath>

#include "engine/animation/Animator.h"
#include "engine/base/Type.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/ResourceManager.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/LevelStateController.h"
#include "minigames/arithmetic_run/controller/PlayerPositionController.h"

namespace Zemlo::ArithmeticRun {

TYPE(PlayAnimationOnEvent, Component) {
  Field("_animation", &PlayAnimationOnEvent::_animation).Optional();
}
// The registering struct gets a name of its own here, and it must match the friend declaration in
// the class, which gives it access to the private fields.
TYPE_AS(GateCollectedAnimationType, PlayAnimationHubArithmeticGateCollectedEventBehaviour, PlayAnimationOnEvent) {
  Field("_reactToPositive", &PlayAnimationHubArithmeticGateCollectedEventBehaviour::_reactToPositive);
  Field("_value", &PlayAnimationHubArithmeticGateCollectedEventBehaviour::_value).Optional();
}
TYPE(PlayAnimationOnLevelStart, PlayAnimationOnEvent) {}
TYPE(PlayAnimationOnLevelFinished, PlayAnimationOnEvent) {
  Field("_levelResult", &PlayAnimationOnLevelFinished::_levelResult);
}
TYPE(PlayAnimationOnWeaponChanged, PlayAnimationOnEvent) {
  Field("_playOnWeaponEquipped", &PlayAnimationOnWeaponChanged::_playOnWeaponEquipped);
  Field("_playOnWeaponUnequipped", &PlayAnimationOnWeaponChanged::_playOnWeaponUnequipped);
  Field("_playOnSpecificWeaponId", &PlayAnimationOnWeaponChanged::_playOnSpecificWeaponId);
  Field("_pickUpWeaponAnchor", &PlayAnimationOnWeaponChanged::_pickUpWeaponAnchor).Optional();
}
TYPE(PlayAnimationPlayerPosition, PlayAnimationOnEvent) {
  Field("_playerPositionY", &PlayAnimationPlayerPosition::_playerPositionY);
}
TYPE(PlayPlayerMoveLeftRightAnimation, Component) {
  Field("_animator", &PlayPlayerMoveLeftRightAnimation::_animator).Optional();
  Field("_leftParameter", &PlayPlayerMoveLeftRightAnimation::_leftParameter);
  Field("_rightParameter", &PlayPlayerMoveLeftRightAnimation::_rightParameter);
  Field("_positionChangeThreshold", &PlayPlayerMoveLeftRightAnimation::_positionChangeThreshold);
}

namespace {

// Shared by the start and finish animations, which listen to the same source and differ only in
// their condition. Null means that there is no game or level state, and then Subscribe does
// nothing.
IWeakObservable<ILevelStateData>* FindLevelState() {
  auto* state = FindInGame(&Controller::Game::LevelState);
  return state == nullptr ? nullptr : &state->GameStateChangedEvent();
}

}  // namespace

void PlayAnimationOnEvent::OnEnable() {
  // Hidden before subscribing, so that an animation started by an event that arrives during
  // Subscribe is not switched off again.
  if (_animation) _animation->SetActive(false);
  Subscribe();
}

void PlayAnimationOnEvent::Replay() {
  if (!_animation) return;
  // Activation is what starts the animation, so an object that is still active must be switched
  // off first; otherwise a second event would change nothing.
  _animation->SetActive(false);
  _animation->SetActive(true);
}

bool PlayAnimationHubArithmeticGateCollectedEventBehaviour::CanPlayAnimation(ArithmeticGateCollectedEvent& data) {
  // With _reactToPositive set, only gates with a positive operation pass; without it, only the
  // others. Two components can thus split the gates between two animations.
  return data.GateOperation->IsPositive() == _reactToPositive;
}

void PlayAnimationHubArithmeticGateCollectedEventBehaviour::PlayAnimation(ArithmeticGateCollectedEvent& data) {
  // The text is set before the object appears, so it never shows the value of the gate before.
  if (_value) _value->SetText(data.GateOperation->GetValueAsText());
  Replay();
}

IWeakObservable<ILevelStateData>* PlayAnimationOnLevelStart::GetObservable() {
  return FindLevelState();
}
IWeakObservable<ILevelStateData>* PlayAnimationOnLevelFinished::GetObservable() {
  return FindLevelState();
}

IWeakObservable<std::int32_t>* PlayAnimationOnWeaponChanged::GetObservable() {
  auto* player = FindInGame(&Controller::Game::Player);
  return player == nullptr ? nullptr : &player->ChangedWeaponId();
}

bool PlayAnimationOnWeaponChanged::CanPlayAnimation(std::int32_t& weaponId) {
  // The weapon model is exchanged on every change, even when the answer below is that no animation
  // plays.
  ShowWeapon(weaponId);
  const auto* player = FindInGame(&Controller::Game::Player);
  // With nothing equipped, the weapon id is not looked at; _playOnWeaponUnequipped alone decides.
  if (player == nullptr || !player->IsWeaponEquipped()) return _playOnWeaponUnequipped;
  // If _playOnSpecificWeaponId is 3, weapon 3 plays and weapon 4 does not; with -1 both do.
  return _playOnWeaponEquipped && (_playOnSpecificWeaponId == -1 || _playOnSpecificWeaponId == weaponId);
}

void PlayAnimationOnWeaponChanged::ShowWeapon(std::int32_t weaponId) {
  if (!_pickUpWeaponAnchor) return;
  // The old model goes before the new one is looked up, so an id without a config or template
  // leaves the anchor empty.
  RemoveWeapon();
  const auto* game = FindService<Controller::Game>();
  if (game == nullptr || game->Data() == nullptr) return;
  const IStaticWeapon* weapon = game->Data()->StaticData().Weapons().GetConfig(weaponId);
  SceneObject* original = weapon == nullptr ? nullptr : weapon->WeaponTemplate();
  if (original != nullptr) _weapon = &ResourceManager::Instantiate(*original, _pickUpWeaponAnchor.Get());
}

void PlayAnimationOnWeaponChanged::RemoveWeapon() {
  if (_weapon) ResourceManager::Destroy(*_weapon);
  // Cleared so that the next ShowWeapon or OnDestroy finds nothing left to destroy.
  _weapon = nullptr;
}

IWeakObservable<Empty>* PlayAnimationPlayerPosition::GetObservable() {
  auto* controller = FindService<IPlayerPositionController>();
  return controller == nullptr ? nullptr : &controller->PlayerPositionChangedEvent();
}

bool PlayAnimationPlayerPosition::CanPlayAnimation(Empty& /*data*/) {
  const auto* controller = FindService<IPlayerPositionController>();
  // The position keeps changing after the distance is reached, so a running animation must block
  // the next start or it would restart with each event. With _playerPositionY at 50, a Y of 49.9
  // does not play and 50 does. Once the animation's object is inactive, the next event beyond that
  // distance plays it again.
  return controller != nullptr && !IsPlayingAnimation() && controller->PlayerPosition().Y >= _playerPositionY;
}

void PlayPlayerMoveLeftRightAnimation::OnEnable() {
  _playerPositionController = FindInGame(&Controller::Game::PlayerPosition);
  // Starting from the present position keeps the first event from being measured against an old or
  // zero x.
  _lastX = _playerPositionController ? _playerPositionController->PlayerPosition().X : 0;
  if (!_playerPositionController) return;
  _playerPositionController->PlayerPositionChangedEvent().Subscribe(
      this, &PlayPlayerMoveLeftRightAnimation::OnPositionChanged);
}

void PlayPlayerMoveLeftRightAnimation::OnDisable() {
  if (!_playerPositionController) return;
  _playerPositionController->PlayerPositionChangedEvent().Unsubscribe(
      this, &PlayPlayerMoveLeftRightAnimation::OnPositionChanged);
}

void PlayPlayerMoveLeftRightAnimation::OnPositionChanged() {
  const float x = _playerPositionController->PlayerPosition().X;
  // The step is measured from the previous event. With a threshold of 0.001, going from 1.0 to 1.2
  // is a move to the right, 1.0 to 0.9 one to the left, and 1.0 to 1.0005 clears both parameters.
  // The threshold has to stay above 0, because at 0 an unchanged x would count as left.
  const bool isMoving = std::abs(_lastX - x) >= _positionChangeThreshold;
  PlayAnimation(isMoving && x <= _lastX, isMoving && x > _lastX);
  _lastX = x;
}

void PlayPlayerMoveLeftRightAnimation::PlayAnimation(bool left, bool right) {
  if (!_animator) return;
  // This runs with every change of position, so a parameter is written only when its value
  // differs.
  if (_animator->GetBool(_leftParameter) != left) _animator->SetBool(_leftParameter, left);
  if (_animator->GetBool(_rightParameter) != right) _animator->SetBool(_rightParameter, right);
}

}  // namespace Zemlo::ArithmeticRun
