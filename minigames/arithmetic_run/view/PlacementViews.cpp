/*
 * Places three kinds of things by the measures of the level: an object at the player's position, a
 * follower, and the segment at the level's end. The first moves when the position controller
 * raises its event, the second recomputes its place in each LateUpdate, and the third waits for
 * the calls it gets as a registered level spawner. The level is found through the game service,
 * and without it nothing is placed.
 */
#include "minigames/arithmetic_run/view/PlacementViews.h"

#include "engine/base/Type.h"
#include "engine/space/SpaceTransform.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/ResourceManager.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/PlayerPositionController.h"

namespace Zemlo::ArithmeticRun {

TYPE(PlayerPosition, Component) {
  Field("_player", &PlayerPosition::_player);
}
TYPE(FollowObject, Component) {
  Field("_objectToFollow", &FollowObject::_objectToFollow).Optional();
  Field("_offset", &FollowObject::_offset);
  Field("_followX", &FollowObject::_followX);
  Requires<SpaceTransform>();
}
TYPE(LevelFinalSegmentSpawner, Component) {
  Field("_template", &LevelFinalSegmentSpawner::_template);
  Field("_root", &LevelFinalSegmentSpawner::_root);
}

namespace {

// Null both without a game and for a game without a level, so callers need a single check.
LevelController* FindLevel() {
  const auto* game = FindService<Controller::Game>();
  return game == nullptr ? nullptr : game->Level();
}

}  // namespace

void PlayerPosition::OnEnable() {
  const auto* game = FindService<Controller::Game>();
  _playerPositionController = game == nullptr ? nullptr : game->PlayerPosition();
  if (!_playerPositionController) return;
  _playerPositionController->PlayerPositionChangedEvent().Subscribe(this, &PlayerPosition::Apply);
  // Subscribing alone would leave the object where it is until the next change, so the current
  // position is applied at once.
  Apply();
}

void PlayerPosition::OnDisable() {
  // Uses the controller stored by OnEnable rather than looking it up again, so the subscription
  // ends at the same object it began with.
  if (!_playerPositionController) return;
  _playerPositionController->PlayerPositionChangedEvent().Unsubscribe(this, &PlayerPosition::Apply);
}

void PlayerPosition::Apply() {
  const LevelController* level = FindLevel();
  if (level != nullptr) _player->SetPosition(level->GetWorldPosition(_playerPositionController->PlayerPosition()));
}

// An assigned object wins over the player's view. The result is null if neither can be found.
const SpaceTransform* FollowObject::Followed() const {
  if (_objectToFollow) return _objectToFollow.Get();
  const LevelController* level = FindLevel();
  const IPlayerView* player = level == nullptr ? nullptr : level->PlayerView();
  return player == nullptr ? nullptr : player->Transform();
}

void FollowObject::LateUpdate() {
  const SpaceTransform* followed = Followed();
  const LevelController* level = FindLevel();
  if (followed == nullptr || level == nullptr) return;
  const Vector3 position = followed->WorldPosition() + _offset;
  // The cast comes before the division, so a width of 5 gives 2.5 and not 2.
  const float middle = static_cast<float>(level->LevelWidth()) / 2;
  // Without _followX, the X of _offset has no effect either.
  SpaceTransform::Of(Host())->SetWorldPosition({_followX ? position.X : middle, position.Y, position.Z});
}

void LevelFinalSegmentSpawner::OnEnable() {
  _levelController = FindLevel();
  if (_levelController) _levelController->AddLevelSpawner(*this);
}

bool LevelFinalSegmentSpawner::ReachesEnd(float distance) const {
  return distance >= static_cast<float>(_levelController->LevelLength());
}

// Acts on the stretch that touches the end: with a level length of 100, a stretch from 60 to 80 is
// ignored and one from 80 to 100 spawns the segment. Later stretches would pass the same test, so
// _spawned keeps the segment single.
void LevelFinalSegmentSpawner::SpawnElements(float startDistance, float length) {
  if (_spawned || !ReachesEnd(startDistance + length)) return;
  // Created inactive and switched on last, so that it is already in place when it becomes active.
  SceneObject& object = ResourceManager::InstantiateInactive(*_template, _root.Get());
  _spawned = &object;
  // The segment stands at the level's length, wherever the stretch itself begins.
  const auto end = static_cast<float>(_levelController->LevelLength());
  if (SpaceTransform* place = SpaceTransform::Of(object)) {
    place->SetPosition(_levelController->GetWorldPosition({0.5f, end}));
  }
  object.SetActive(true);
}

void LevelFinalSegmentSpawner::DespawnElements(float startDistance, float length) {
  if (ReachesEnd(startDistance + length)) DespawnAll();
}

void LevelFinalSegmentSpawner::DespawnAll() {
  if (_spawned) ResourceManager::Destroy(*_spawned);
  // Lets SpawnElements build the segment again and makes a second call do nothing.
  _spawned = nullptr;
}

}  // namespace Zemlo::ArithmeticRun
