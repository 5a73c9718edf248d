/*
 * Declares the pair that keeps roadside scenery near the player: a tracker that reports when the
 * player's distance enters or leaves a range, and a spawner that holds the list of sides and
 * reacts to those reports. The spawner hands its reactions to the tracker through Setup, so the
 * tracker knows nothing of scenery.
 */
#pragma once

#include <memory>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/ui/base/PrefabsPools.h"
#include "minigames/arithmetic_run/controller/LevelController.h"

namespace Zemlo::ArithmeticRun {

class PlayerPositionController;

// Knows whether the player is near a distance of the level.
class LevelDistanceProximityTracker : public Component {
 public:
  using Action = std::function<void(LevelDistanceProximityTracker&)>;

  void Setup(float levelDistance, float range, Action onEnter, Action onLeave);
  void SetState(bool isInside);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct LevelDistanceProximityTrackerType;

  void Check();

  // Decides which action can come next: onLeave follows only an onEnter, as SetState ignores the
  // state it already has.
  bool _isInside = false;
  float _minDistance = 0;
  float _maxDistance = 0;
  Action _onEnter;
  Action _onLeave;
  Ref<PlayerPositionController> _playerPositionController;
};

// Puts scenery on both sides of the lane, at fixed distances. It exists only near the player.
class LevelProceduralSides : public Component, public ILevelSpawner {
 public:
  void SpawnElements(float startDistance, float length) override;
  void DespawnElements(float startDistance, float length) override;
  void DespawnAll() override;

 protected:
  void OnEnable() override;
  void OnDestroy() override;

 private:
  friend struct LevelProceduralSidesType;

  // One tracker on one side of the lane. Scenery and Pool are set and cleared together, and stay
  // null while the player is out of range.
  struct Side {
    Ref<LevelDistanceProximityTracker> Tracker;
    float Distance = 0;
    Ref<SceneObject> Scenery;
    std::shared_ptr<IPrefabPool> Pool;  // of the scenery
  };
  void AddSide(float distance, bool isLeft);
  void SpawnSide(const LevelDistanceProximityTracker& tracker);
  void DespawnSide(const LevelDistanceProximityTracker& tracker);
  Side* Find(const LevelDistanceProximityTracker& tracker);
  template <class F>
  void RemoveIf(F condition);

  float _renderDistance = 20;
  Ref<SceneObject> _trackersRoot;
  Ref<SceneObject> _sidesPoolRoot;
  Ref<LevelDistanceProximityTracker> _trackerTemplate;

  std::vector<Side> _sides;
  Ref<LevelController> _levelController;
  Ref<PrefabsPools> _prefabsPools;
  std::shared_ptr<IPrefabPool> _trackersPool;
  std::vector<std::shared_ptr<IPrefabPool>> _sidesPools;
  // Set by SpawnElements before it adds sides, since AddSide and SpawnSide read it without a
  // check.
  std::shared_ptr<const IViewData> _viewData;
};

}  // namespace Zemlo::ArithmeticRun
