#pragma once

#include <vector>

#include "minigames/arithmetic_run/controller/ArithmeticRunController.h"

namespace Zemlo::ArithmeticRun {

class LevelProceduralGrid;

// Adds and removes what belongs to a stretch of the lane.
class ILevelSpawner {
 public:
  virtual void SpawnElements(float startDistance, float length) = 0;
  virtual void DespawnElements(float startDistance, float length) = 0;
  virtual void DespawnAll() = 0;

 protected:
  ~ILevelSpawner() = default;
};

class ILevelCoordinatesRealizer {
 public:
  virtual Vector3 GetWorldPosition(Vector2 levelPosition) const = 0;

 protected:
  ~ILevelCoordinatesRealizer() = default;
};

// Keeps only the part of the lane that is near the player in the scene.
class LevelController : public ArithmeticRunController, public ILevelCoordinatesRealizer {
 public:
  const std::string& LevelId() const;
  std::int32_t LevelWidth() const;
  std::int32_t LevelLength() const;
  float FinishLineDistanceOffset() const;
  std::int32_t LevelIndex() const;  // -1 if the level is not in the list
  IPlayerView* PlayerView() const { return _playerObject ? _playerView : nullptr; }

  // The spawner is told about the stretches of this level and of all later ones. A known spawner is ignored.
  template <class T>
  void AddLevelSpawner(T& spawner) {
    AddLevelSpawner(spawner, Life(&spawner));
  }
  void EnsureSegmentsSpawned();
  // Removes everything that belongs to the current level.
  void DespawnLevel();

  bool HasSegmentAt(float distance) const { return FindSegment(distance) != nullptr; }
  // Returns zero for a position that is on no present segment.
  Vector3 GetWorldPosition(Vector2 levelPosition) const override;

 protected:
  void Init(Controller::Game& game) override;
  void StepLevel(float seconds) override;
  int StepOrder() const override { return static_cast<int>(RunStepOrder::Streaming); }

 private:
  friend struct LevelControllerType;

  struct LevelSegmentData {
    std::int32_t StartDistance = 0;
    std::int32_t Length = 0;
    Ref<LevelProceduralGrid> Grid;

    std::int32_t EndDistance() const { return StartDistance + Length; }
  };
  struct Spawner {
    ILevelSpawner* Target;
    Life Owner;
  };

  void AddLevelSpawner(ILevelSpawner& spawner, Life owner);
  template <class F>
  void ForEachSpawner(F action);
  const LevelSegmentData* FindSegment(float distance) const;
  void PrepareSegments();
  void SpawnSegmentsInRange();
  void DespawnSegmentsOutOfRange();
  void Spawn(LevelSegmentData& segment);
  void CreatePlayerView();
  void DestroyPlayerView();

  float _spawnRangeBehind = 0;
  float _spawnRangeForward = 0;
  std::int32_t _segmentSize = 1;
  Ref<LevelProceduralGrid> _gridTemplate;
  Ref<SceneObject> _levelParent;
  Ref<SceneObject> _playerViewParent;

  Ref<SceneObject> _playerObject;
  IPlayerView* _playerView = nullptr;
  std::vector<std::size_t> _spawnedSegmentsData;  // indices, in the order in which they were spawned
  std::vector<Spawner> _levelSpawners;
  Ref<Controller::Game> _game;
  std::vector<LevelSegmentData> _allLevelSegmentsData;
};

}  // namespace Zemlo::ArithmeticRun
