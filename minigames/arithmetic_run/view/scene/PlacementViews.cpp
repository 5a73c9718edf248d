/*
 * Ties objects of the scene to the player's position and to the end of the level. Some components
 * apply the position when its controller announces a change, and once on enabling to catch up;
 * others read it in each step or late update. Positions on the level are turned into world
 * coordinates before they are used. The final segment is a level spawner instead, which puts one
 * object at the level's end and removes it when that stretch is despawned.
 */
#include "minigames/arithmetic_run/view/scene/PlacementViews.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Type.h"
#include "engine/space/SpaceBody.h"
#include "engine/space/SpaceTransform.h"
#include "engine/space/SpaceView.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/ResourceManager.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/PlayerPositionController.h"
#include "minigames/arithmetic_run/controller/Utils.h"

namespace Zemlo::ArithmeticRun {

TYPE(PlayerPosition, Component) {
  Field("_player", &PlayerPosition::_player);
}
TYPE(PlayerView, Component) {
  Field("_rigidbody", &PlayerView::_rigidbody);
  Requires<SpaceTransform>();
}
TYPE(PlayerRotation, SteppedComponent) {
  Field("_rotationSpeed", &PlayerRotation::_rotationSpeed);
  Field("_player", &PlayerRotation::_player);
  Requires<SpaceTransform>();
}
TYPE(WorldPosition, Component) {
  Field("_jumpThreshold", &WorldPosition::_jumpThreshold);
  Field("_world", &WorldPosition::_world);
}
TYPE(IsBehindPlayer, SteppedComponent) {
  Field("_transform", &IsBehindPlayer::_transform);
  Field("_offset", &IsBehindPlayer::_offset);
  Event("onBehind", &IsBehindPlayer::Passed);
}
// Either link may be missing, and LateUpdate then does nothing.
TYPE(UIFollowObject, Component) {
  Field("_target", &UIFollowObject::_target).Optional();
  Field("_camera", &UIFollowObject::_camera).Optional();
}
TYPE(FollowObject, Component) {
  Field("_objectToFollow", &FollowObject::_objectToFollow).Optional();
  Field("_offset", &FollowObject::_offset);
  Field("_followX", &FollowObject::_followX);
  Field("_shareOfX", &FollowObject::_shareOfX);
  Requires<SpaceTransform>();
}
TYPE(LevelFinalSegmentSpawner, Component) {
  Field("_template", &LevelFinalSegmentSpawner::_template);
  Field("_root", &LevelFinalSegmentSpawner::_root);
}

void PlayerPosition::OnEnable() {
  _playerPositionController = FindInGame(&Controller::Game::PlayerPosition);
  if (!_playerPositionController) return;
  _playerPositionController->PlayerPositionChangedEvent().Subscribe(this, &PlayerPosition::Apply);
  Apply();
}

void PlayerPosition::OnDisable() {
  if (!_playerPositionController) return;
  _playerPositionController->PlayerPositionChangedEvent().Unsubscribe(this, &PlayerPosition::Apply);
}

void PlayerPosition::Apply() {
  const auto* level = FindInGame(&Controller::Game::Level);
  if (level != nullptr) _player->SetPosition(level->GetWorldPosition(_playerPositionController->PlayerPosition()));
}

SpaceTransform* PlayerView::Transform() const {
  return SpaceTransform::Of(Host());
}

// The angle is measured from the forward axis, hence X before Y in atan2: a speed of (0, 5) gives
// 0 degrees and (5, 5) gives 45. The share grows with the speed: 5 units per second, a step of
// 0.02 seconds and a rotation speed of 1 turn a tenth of the way. At rest the share is 0, so the
// angle of 0 from atan2 has no effect. The upper bound prevents turning too far.
void PlayerRotation::Step(float seconds) {
  const auto* position = FindInGame(&Controller::Game::PlayerPosition);
  if (position == nullptr) return;
  const Vector2 speed = position->PlayerSpeed();
  const float degrees = std::atan2(speed.X, speed.Y) * 180 / std::numbers::pi_v<float>;
  const float share = std::clamp(speed.Length() * seconds * _rotationSpeed, 0.f, 1.f);
  _player->SetRotation(Slerp(SpaceTransform::Of(Host())->Rotation(), Quaternion::About({0, 1, 0}, degrees), share));
}

void WorldPosition::OnEnable() {
  _playerPositionController = FindInGame(&Controller::Game::PlayerPosition);
  if (!_playerPositionController) return;
  _playerPositionController->PlayerPositionChangedEvent().Subscribe(this, &WorldPosition::Apply);
  Apply();
}

void WorldPosition::OnDisable() {
  if (!_playerPositionController) return;
  _playerPositionController->PlayerPositionChangedEvent().Unsubscribe(this, &WorldPosition::Apply);
}

// The sum is the player's distance from the origin once the shift of the world is counted. With a
// threshold of 1000, a player at 1001 moves the world to -1001, and the sum falls to 0. The
// absolute value also covers a return to the start: distance 0 with the world at -1001 moves it
// back to 0.
void WorldPosition::Apply() {
  const auto* level = FindInGame(&Controller::Game::Level);
  if (level == nullptr) return;
  const float distance = level->GetWorldPosition(_playerPositionController->PlayerPosition()).Z;
  if (std::abs(distance + _world->WorldPosition().Z) > _jumpThreshold) _world->SetPosition({0, 0, -distance});
}

void IsBehindPlayer::OnEnable() {
  SteppedComponent::OnEnable();
  // Lets an object that is enabled again raise the event again.
  _isBehind = false;
  _game = FindService<Controller::Game>();
}

void IsBehindPlayer::Step(float /*seconds*/) {
  if (_isBehind || !_game || _game->Player() == nullptr) return;
  const Vector2 player = _game->Player()->LevelPosition();
  if (_game->Utils()->GetGlobalTransformPosition(player).Z <= _transform->WorldPosition().Z + _offset) return;
  // Set before the event, so that a listener that enables the object anew is not overruled
  // afterwards.
  _isBehind = true;
  Passed.Invoke();
}

void UIFollowObject::LateUpdate() {
  if (!_target || !_camera) return;
  // Without a point on the screen the object keeps its last place.
  if (const std::optional<Vector2> point = _camera->ToScreen(_target->WorldPosition())) {
    Host().Rect().SetWorldPosition(*point);
  }
}

const SpaceTransform* FollowObject::Followed() const {
  if (_objectToFollow) return _objectToFollow.Get();
  const auto* level = FindInGame(&Controller::Game::Level);
  const IPlayerView* player = level == nullptr ? nullptr : level->PlayerView();
  return player == nullptr ? nullptr : player->Transform();
}

void FollowObject::LateUpdate() {
  const SpaceTransform* followed = Followed();
  const auto* level = FindInGame(&Controller::Game::Level);
  if (followed == nullptr || level == nullptr) return;
  const Vector3 position = followed->WorldPosition() + _offset;
  const float middle = static_cast<float>(level->LevelWidth()) / 2;
  // The offset is already part of the position, so its X is scaled by the share too. With a lane 6
  // wide, an X of 5 and a share of 0.5 this gives 3 + 2 * 0.5 = 4, and a share of 0 gives 3.
  const float x = _followX ? position.X : middle + (position.X - middle) * _shareOfX;
  SpaceTransform::Of(Host())->SetWorldPosition({x, position.Y, position.Z});
}

void LevelFinalSegmentSpawner::OnEnable() {
  _levelController = FindInGame(&Controller::Game::Level);
  if (_levelController) _levelController->AddLevelSpawner(*this);
}

bool LevelFinalSegmentSpawner::ReachesEnd(float distance) const {
  return distance >= static_cast<float>(_levelController->LevelLength());
}

// Only a stretch that reaches the end spawns the object, and only if it is not there yet: for a
// level of 100, a stretch from 80 to 100 does and one from 60 to 80 does not.
void LevelFinalSegmentSpawner::SpawnElements(float startDistance, float length) {
  if (_spawned || !ReachesEnd(startDistance + length)) return;
  SceneObject& object = ResourceManager::InstantiateInactive(*_template, _root.Get());
  _spawned = &object;
  const auto end = static_cast<float>(_levelController->LevelLength());
  if (SpaceTransform* place = SpaceTransform::Of(object)) {
    place->SetPosition(_levelController->GetWorldPosition({0.5f, end}));
  }
  // Activated last, so that its components are enabled at the final place.
  object.SetActive(true);
}

void LevelFinalSegmentSpawner::DespawnElements(float startDistance, float length) {
  if (ReachesEnd(startDistance + length)) DespawnAll();
}

void LevelFinalSegmentSpawner::DespawnAll() {
  if (_spawned) ResourceManager::Destroy(*_spawned);
  // Cleared so that the object can be spawned again.
  _spawned = nullptr;
}

}  // namespace Zemlo::ArithmeticRun
