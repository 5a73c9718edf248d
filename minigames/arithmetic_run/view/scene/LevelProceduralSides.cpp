/*
 * Places trackers in pairs along the lane and shows scenery at a tracker only while the player is
 * within its range. SpawnElements adds a left and a right side at each fixed distance in the
 * requested stretch. A tracker listens to the player's position and calls back on entering and
 * leaving, which takes random scenery from a pool or returns it. The list of sides links a tracker
 * to its scenery, so an entry must exist before its tracker is set up and until its scenery has
 * been returned.
 */
#include "minigames/arithmetic_run/view/scene/LevelProceduralSides.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Type.h"
#include "engine/math/Random.h"
#include "engine/space/SpaceTransform.h"
#include "framework/core/FindService.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/PlayerPositionController.h"

namespace Zemlo::ArithmeticRun {

TYPE(LevelDistanceProximityTracker, Component) {
  Requires<SpaceTransform>();
}
TYPE(LevelProceduralSides, Component) {
  Field("_renderDistance", &LevelProceduralSides::_renderDistance);
  Field("_trackersRoot", &LevelProceduralSides::_trackersRoot);
  Field("_sidesPoolRoot", &LevelProceduralSides::_sidesPoolRoot);
  Field("_trackerTemplate", &LevelProceduralSides::_trackerTemplate);
}

void LevelDistanceProximityTracker::OnEnable() {
  _playerPositionController = FindInGame(&Controller::Game::PlayerPosition);
  if (!_playerPositionController) return;
  _playerPositionController->PlayerPositionChangedEvent().Subscribe(this, &LevelDistanceProximityTracker::Check);
}

void LevelDistanceProximityTracker::OnDisable() {
  if (!_playerPositionController) return;
  _playerPositionController->PlayerPositionChangedEvent().Unsubscribe(this, &LevelDistanceProximityTracker::Check);
}

// The state starts as outside and is checked at once, so a player who is already in range triggers
// onEnter before this returns. Actions from an earlier use of a pooled tracker are replaced
// without being called.
void LevelDistanceProximityTracker::Setup(float levelDistance, float range, Action onEnter, Action onLeave) {
  _minDistance = levelDistance - range;
  _maxDistance = levelDistance + range;
  _onEnter = std::move(onEnter);
  _onLeave = std::move(onLeave);
  _isInside = false;
  Check();
}

void LevelDistanceProximityTracker::Check() {
  if (!_playerPositionController) return;
  const float distance = _playerPositionController->PlayerPosition().Y;
  SetState(distance >= _minDistance && distance <= _maxDistance);
}

void LevelDistanceProximityTracker::SetState(bool isInside) {
  if (isInside == _isInside) return;
  _isInside = isInside;
  const Action& action = isInside ? _onEnter : _onLeave;
  if (action) action(*this);
}

void LevelProceduralSides::OnEnable() {
  const auto* game = FindService<Controller::Game>();
  _prefabsPools = FindService<PrefabsPools>();
  if (game == nullptr || !_prefabsPools) return;
  _levelController = game->Level();
  _trackersPool = _prefabsPools->GetOrInstantiatePool(&_trackerTemplate->Host(), _trackersRoot.Get(),
                                                      _trackerTemplate->Host().Name());
  _levelController->AddLevelSpawner(*this);
}

// The pools are shared by all scenes, but their objects go with this one.
void LevelProceduralSides::OnDestroy() {
  for (const auto& pool : std::exchange(_sidesPools, {})) pool->DestroyPool();
  if (_trackersPool != nullptr) _trackersPool->DestroyPool();
}

void LevelProceduralSides::SpawnElements(float startDistance, float length) {
  const auto* game = FindService<Controller::Game>();
  if (game == nullptr || game->ViewData == nullptr || _trackersPool == nullptr) return;
  _viewData = game->ViewData;
  const float sideLength = _viewData->SideLength();
  if (sideLength <= 0) return;
  // Centres lie at odd multiples of half a side length, wherever the stretch starts: for a length
  // of 10 they are 5, 15, 25. A start of 7 gives 5 + 10 * floor(1.2) = 15. A start of exactly 5
  // gives 15 too, so a centre on the start is left to the stretch before.
  const float first = sideLength / 2 + sideLength * std::floor((sideLength / 2 + startDistance) / sideLength);
  for (float distance = first; distance <= startDistance + length; distance += sideLength) {
    AddSide(distance, true);
    AddSide(distance, false);
  }
}

void LevelProceduralSides::AddSide(float distance, bool isLeft) {
  SceneObject* object = _trackersPool->GetOrCreate(_trackersRoot.Get());
  auto* tracker = object == nullptr ? nullptr : object->GetComponent<LevelDistanceProximityTracker>();
  if (tracker == nullptr) return;
  // Half a side width away from the lane, with a negative X on the left: a width of 8 gives -4 or
  // 4.
  const float outwards = (isLeft ? -1.f : 1.f) * _viewData->SideWidth() / 2;
  SpaceTransform& place = *SpaceTransform::Of(*object);
  place.SetPosition(_levelController->GetWorldPosition({isLeft ? 0.f : 1.f, distance}) + Vector3(outwards, 0, 0));
  // The left side is a mirror image, which the scenery inherits as a child of the tracker.
  place.SetScale({isLeft ? -1.f : 1.f, 1, 1});
  object->SetActive(true);
  // The entry has to be there before Setup, which may call SpawnSide at once, and that looks the
  // side up by its tracker.
  _sides.push_back({.Tracker = tracker, .Distance = distance, .Scenery = {}, .Pool = {}});
  tracker->Setup(
      distance, _renderDistance, [this](const LevelDistanceProximityTracker& near) { SpawnSide(near); },
      [this](const LevelDistanceProximityTracker& far) { DespawnSide(far); });
}

// The result points into the vector, so it holds only until a side is added or erased.
LevelProceduralSides::Side* LevelProceduralSides::Find(const LevelDistanceProximityTracker& tracker) {
  const auto side = std::ranges::find_if(_sides, [&](const Side& known) { return known.Tracker.Get() == &tracker; });
  return side == _sides.end() ? nullptr : &*side;
}

// The template is drawn anew at each entry, so a place may look different when the player returns.
// If nothing can be spawned, there is no new attempt until the player has left the range and
// entered it again.
void LevelProceduralSides::SpawnSide(const LevelDistanceProximityTracker& tracker) {
  Side* side = Find(tracker);
  const std::vector<SceneObject*> templates = _viewData->LevelSidesTemplates();
  if (side == nullptr || templates.empty()) return;
  SceneObject* original =
      templates[static_cast<std::size_t>(Random::Shared().Integer(0, static_cast<int>(templates.size())))];
  const auto pool = _prefabsPools->GetOrInstantiatePool(original, _sidesPoolRoot.Get(), original->Name());
  // Many sides can use the same pool; it is listed once, so that OnDestroy destroys it once.
  if (std::ranges::find(_sidesPools, pool) == _sidesPools.end()) _sidesPools.push_back(pool);
  SceneObject* scenery = pool->GetOrCreate(&tracker.Host());
  if (scenery == nullptr) return;
  side->Scenery = scenery;
  side->Pool = pool;
  if (SpaceTransform* place = scenery->GetComponent<SpaceTransform>()) place->SetPosition({});
  scenery->SetActive(true);
}

void LevelProceduralSides::DespawnSide(const LevelDistanceProximityTracker& tracker) {
  Side* side = Find(tracker);
  if (side == nullptr) return;
  if (side->Scenery) side->Pool->Return(side->Scenery.Get());
  side->Scenery = nullptr;
  side->Pool = nullptr;
}

// Scenery goes back before the tracker that is its parent, and the entries are erased last,
// because DespawnSide still looks them up. The condition runs twice for a side and must give the
// same answer both times.
template <class F>
void LevelProceduralSides::RemoveIf(F condition) {
  std::vector<Ref<LevelDistanceProximityTracker>> removed;
  for (const Side& side : _sides) {
    if (condition(side)) removed.push_back(side.Tracker);
  }
  for (const Ref<LevelDistanceProximityTracker>& tracker : removed) {
    if (!tracker) continue;
    DespawnSide(*tracker);
    _trackersPool->Return(&tracker->Host());
  }
  std::erase_if(_sides, condition);
}

void LevelProceduralSides::DespawnElements(float startDistance, float length) {
  RemoveIf([=](const Side& side) { return side.Distance >= startDistance && side.Distance < startDistance + length; });
}

void LevelProceduralSides::DespawnAll() {
  RemoveIf([](const Side&) { return true; });
}

}  // namespace Zemlo::ArithmeticRun
