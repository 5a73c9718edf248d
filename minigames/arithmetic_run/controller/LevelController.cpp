/*
 * Streams the lane through the scene in segments. PrepareSegments cuts the level's length into
 * _allLevelSegmentsData, and each step compares the player's distance with it, first removing
 * segments that are out of range and then adding those that have come into range.
 * _spawnedSegmentsData lists the indices of the segments in the scene, and the registered spawners
 * are told to fill or clear the same stretches. DespawnLevel has to run before Init is called for
 * another level, because Init does not remove old segments.
 */
#include "minigames/arithmetic_run/controller/LevelController.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/base/Type.h"
#include "engine/space/SpaceTransform.h"
#include "framework/ui/base/ResourceManager.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/LevelProceduralGrid.h"
#include "minigames/arithmetic_run/controller/PlayerPositionController.h"
#include "minigames/arithmetic_run/controller/obstacles/CrowdController.h"
#include "minigames/arithmetic_run/controller/obstacles/ThresholdEncountersController.h"
#include "minigames/arithmetic_run/controller/weapons/WeaponsProjectilesController.h"

namespace Zemlo::ArithmeticRun {

// The two ranges are distances along the lane, measured from the player. Init raises _segmentSize
// to at least 1.
TYPE(LevelController, ArithmeticRunController) {
  Field("_spawnRangeBehind", &LevelController::_spawnRangeBehind);
  Field("_spawnRangeForward", &LevelController::_spawnRangeForward);
  Field("_segmentSize", &LevelController::_segmentSize);
  Field("_gridTemplate", &LevelController::_gridTemplate);
  Field("_levelParent", &LevelController::_levelParent);
  Field("_playerViewParent", &LevelController::_playerViewParent);
}

const std::string& LevelController::LevelId() const {
  // The method returns a reference, so the fallback needs an object that outlives the call.
  static const std::string none;
  return Data() == nullptr ? none : Data()->Level()->Id();
}
std::int32_t LevelController::LevelWidth() const {
  return StaticLevel() == nullptr ? 0 : StaticLevel()->Width();
}
std::int32_t LevelController::LevelLength() const {
  return StaticLevel() == nullptr ? 0 : StaticLevel()->Length();
}
float LevelController::FinishLineDistanceOffset() const {
  return StaticLevel() == nullptr ? 0 : StaticLevel()->FinishLineDistanceOffset();
}
// Gives the position in the configured list of levels. Without a root it is 0, which is also the
// index of the first level.
std::int32_t LevelController::LevelIndex() const {
  if (Root() == nullptr) return 0;
  const std::vector<std::string> ids = Root()->StaticData().Levels().LevelIds();
  const auto id = std::ranges::find(ids, LevelId());
  return id == ids.end() ? -1 : static_cast<std::int32_t>(id - ids.begin());
}

void LevelController::Init(Controller::Game& game) {
  _game = &game;
  // With a size of 0 the loop in PrepareSegments would never advance, and SpawnSegmentsInRange
  // would divide by zero.
  _segmentSize = std::max(_segmentSize, 1);
  _gridTemplate->GenerateOrReuse(LevelWidth(), _segmentSize);
  // Segments come before the player's position is announced, because GetWorldPosition gives zero
  // for a place that no segment covers.
  PrepareSegments();
  SpawnSegmentsInRange();
  game.PlayerPosition()->AnnouncePosition();  // places the player, from where the units of its view start
  CreatePlayerView();
}

// The elapsed time is not needed, since the player's position alone decides which segments stay.
void LevelController::StepLevel(float /*seconds*/) {
  EnsureSegmentsSpawned();
}

void LevelController::EnsureSegmentsSpawned() {
  DespawnSegmentsOutOfRange();
  SpawnSegmentsInRange();
}

// The last segment takes what is left: a length of 25 with a size of 10 gives segments at 0, 10
// and 20 with lengths 10, 10 and 5. Rebuilding the list makes stored indices meaningless, so
// _spawnedSegmentsData must be empty by then.
void LevelController::PrepareSegments() {
  _allLevelSegmentsData.clear();
  for (std::int32_t start = 0; start < LevelLength(); start += _segmentSize) {
    _allLevelSegmentsData.push_back({start, std::min(_segmentSize, LevelLength() - start), {}});
  }
}

void LevelController::SpawnSegmentsInRange() {
  const float distance = _game->PlayerPosition()->PlayerPosition().Y;
  const auto indexAt = [this](float at) {
    return static_cast<std::int32_t>(std::ceil(at / static_cast<float>(_segmentSize))) - 1;
  };
  // With segments of 10, the player at 25 and ranges of 8 behind and 12 forward, 17 gives index 1
  // and 37 gives index 3, so the lane from 10 to 40 is present. Both ends are clamped to the list;
  // in an empty one, last is -1 and the loop does not run.
  const std::int32_t first = std::max(0, indexAt(distance - _spawnRangeBehind));
  const std::int32_t last =
      std::min(static_cast<std::int32_t>(_allLevelSegmentsData.size()) - 1, indexAt(distance + _spawnRangeForward));
  for (std::int32_t index = first; index <= last; ++index) {
    const auto place = static_cast<std::size_t>(index);
    if (_allLevelSegmentsData[place].Grid) continue;
    // Listed before Spawn, so that a spawner added from within another's SpawnElements is told
    // about this segment too.
    _spawnedSegmentsData.push_back(place);
    Spawn(_allLevelSegmentsData[place]);
  }
}

// The copy stays inactive until its position and mesh are ready. Spawners are called last, when
// the segment is listed and has its grid, so they can already use GetWorldPosition for places on
// it.
void LevelController::Spawn(LevelSegmentData& segment) {
  SceneObject& object = ResourceManager::InstantiateInactive(_gridTemplate->Host(), _levelParent.Get());
  auto& grid = *object.GetComponent<LevelProceduralGrid>();
  segment.Grid = &grid;
  SpaceTransform::Of(object)->SetPosition({0, 0, static_cast<float>(segment.StartDistance)});
  // Has to precede GenerateOrReuse, which can then keep the template's mesh for a segment of full
  // size. A shorter last segment differs from the template.
  grid.ReuseMeshOf(*_gridTemplate);
  grid.GenerateOrReuse(LevelWidth(), segment.Length);
  object.SetActive(true);
  const auto start = static_cast<float>(segment.StartDistance);
  const auto length = static_cast<float>(segment.Length);
  ForEachSpawner([&](ILevelSpawner& spawner) { spawner.SpawnElements(start, length); });
}

void LevelController::DespawnSegmentsOutOfRange() {
  const float distance = _game->PlayerPosition()->PlayerPosition().Y;
  const float front = distance + _spawnRangeForward;
  const float rear = distance - _spawnRangeBehind;
  // Goes backwards, because erasing an entry shifts those after it. With a rear of 37, the segment
  // from 20 to 30 goes while the one from 30 to 40 stays.
  for (std::size_t i = _spawnedSegmentsData.size(); i-- > 0;) {
    LevelSegmentData& segment = _allLevelSegmentsData[_spawnedSegmentsData[i]];
    const auto start = static_cast<float>(segment.StartDistance);
    const auto end = static_cast<float>(segment.EndDistance());
    if (start <= front && (rear < end || rear <= start)) continue;
    if (segment.Grid) ResourceManager::Destroy(segment.Grid->Host());
    segment.Grid = nullptr;
    // Erased before the spawners are told, so HasSegmentAt no longer counts this segment during
    // DespawnElements. The reference stays valid, because only the list of indices shrinks.
    _spawnedSegmentsData.erase(_spawnedSegmentsData.begin() + static_cast<std::ptrdiff_t>(i));
    ForEachSpawner([&](ILevelSpawner& spawner) { spawner.DespawnElements(start, end - start); });
  }
}

void LevelController::AddLevelSpawner(ILevelSpawner& spawner, Life owner) {
  if (std::ranges::find(_levelSpawners, &spawner, &Spawner::Target) != _levelSpawners.end()) return;
  _levelSpawners.push_back({&spawner, std::move(owner)});
  // With nothing in the scene yet, the spawner gets its first stretch from Spawn. Otherwise it is
  // told at once about everything present, as one stretch: segments 10 to 20, 20 to 30 and 30 to
  // 35 become a start of 10 and a length of 25.
  if (_spawnedSegmentsData.empty()) return;
  std::int32_t start = std::numeric_limits<std::int32_t>::max();
  std::int32_t end = 0;
  for (const std::size_t index : _spawnedSegmentsData) {
    start = std::min(start, _allLevelSegmentsData[index].StartDistance);
    end = std::max(end, _allLevelSegmentsData[index].EndDistance());
  }
  spawner.SpawnElements(static_cast<float>(start), static_cast<float>(end - start));
}

template <class F>
void LevelController::ForEachSpawner(F action) {
  // Spawners have no call to unregister; an entry is dropped here once its owner is over, before
  // its pointer could be used.
  std::erase_if(_levelSpawners, [](const Spawner& spawner) { return spawner.Owner.IsOver(); });
  const std::vector<Spawner> now = _levelSpawners;  // a spawner may add others
  for (const Spawner& spawner : now) action(*spawner.Target);
}

// Also works before the first Init, when both lists are empty and _game is null. The spawners stay
// registered, because they serve the following levels too.
void LevelController::DespawnLevel() {
  for (std::size_t i = _spawnedSegmentsData.size(); i-- > 0;) {
    const LevelSegmentData& segment = _allLevelSegmentsData[_spawnedSegmentsData[i]];
    if (segment.Grid) ResourceManager::Destroy(segment.Grid->Host());
  }
  _spawnedSegmentsData.clear();
  _allLevelSegmentsData.clear();
  ForEachSpawner([](ILevelSpawner& spawner) { spawner.DespawnAll(); });
  if (_game) {
    for (ArithmeticRunController* controller : std::initializer_list<ArithmeticRunController*>{
             _game->WeaponsProjectiles(), _game->Crowd(), _game->ThresholdEncounters()}) {
      if (controller != nullptr) controller->Cleanup();
    }
  }
  DestroyPlayerView();
}

// Throws if the template is not loaded or has no IPlayerView; during Prepare this rejects the
// promise of InitLevel.
void LevelController::CreatePlayerView() {
  DestroyPlayerView();
  SceneObject* original = StaticLevel()->Player()->Asset()->Loaded();
  if (original == nullptr) throw std::runtime_error("the level \"" + LevelId() + "\" has no template for its player");
  SceneObject& object = ResourceManager::InstantiateInactive(*original, _playerViewParent.Get());
  // Stored before the check below can throw, so that DestroyPlayerView can still remove the
  // object. The view is looked up before activation, so PlayerView() already works while the
  // object becomes active.
  _playerObject = &object;
  _playerView = object.GetComponent<IPlayerView>();
  object.SetActive(true);
  if (_playerView == nullptr) throw std::runtime_error("the template " + original->Name() + " is no view of a player");
}

void LevelController::DestroyPlayerView() {
  if (_playerObject) ResourceManager::Destroy(*_playerObject);
  _playerObject = nullptr;
  _playerView = nullptr;
}

// Both ends count as inside, so a distance of 20 fits the segments from 10 to 20 and from 20 to
// 30; the one spawned first is returned.
const LevelController::LevelSegmentData* LevelController::FindSegment(float distance) const {
  for (const std::size_t index : _spawnedSegmentsData) {
    const LevelSegmentData& segment = _allLevelSegmentsData[index];
    const bool contains =
        distance >= static_cast<float>(segment.StartDistance) && distance <= static_cast<float>(segment.EndDistance());
    if (contains && segment.Grid) return &segment;
  }
  return nullptr;
}

Vector3 LevelController::GetWorldPosition(Vector2 levelPosition) const {
  const LevelSegmentData* segment = FindSegment(levelPosition.Y);
  if (segment == nullptr) return {};
  // The grid measures from its own start, so a Y of 23 on the segment that starts at 20 becomes 3.
  return segment->Grid->GetWorldPosition(
      {levelPosition.X, levelPosition.Y - static_cast<float>(segment->StartDistance)});
}

}  // namespace Zemlo::ArithmeticRun
