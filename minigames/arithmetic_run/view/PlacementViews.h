#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"
#include "minigames/arithmetic_run/controller/LevelController.h"

namespace Engine {
class SpaceTransform;
}

namespace Zemlo::ArithmeticRun {

class PlayerPositionController;

// Keeps an object where the player is on the level.
class PlayerPosition : public Component {
 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct PlayerPositionType;

  void Apply();

  Ref<SpaceTransform> _player;
  Ref<PlayerPositionController> _playerPositionController;
};

// Follows another object at a distance, such as the camera the player.
class FollowObject : public Component {
 protected:
  void LateUpdate() override;

 private:
  friend struct FollowObjectType;

  const SpaceTransform* Followed() const;

  Ref<SpaceTransform> _objectToFollow;  // by default the player's view
  Vector3 _offset;
  bool _followX = false;  // otherwise it stays above the middle of the lane
};

// Marks the end of the level.
class LevelFinalSegmentSpawner : public Component, public ILevelSpawner {
 public:
  void SpawnElements(float startDistance, float length) override;
  void DespawnElements(float startDistance, float length) override;
  void DespawnAll() override;

 protected:
  void OnEnable() override;

 private:
  friend struct LevelFinalSegmentSpawnerType;

  bool ReachesEnd(float distance) const;

  Ref<SceneObject> _template;
  Ref<SceneObject> _root;
  Ref<LevelController> _levelController;
  Ref<SceneObject> _spawned;
};

}  // namespace Zemlo::ArithmeticRun
