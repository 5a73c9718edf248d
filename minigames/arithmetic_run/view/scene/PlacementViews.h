#pragma once

#include <optional>

#include "engine/scene/Event.h"
#include "minigames/arithmetic_run/controller/LevelController.h"

namespace Engine {
class SpaceTransform;
class SpaceView;
}  // namespace Engine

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

// A player that is a single figure.
class PlayerView : public Component, public IPlayerView {
 public:
  SpaceTransform* Transform() const override;
  SpaceBody* Rigidbody() const override { return _rigidbody.Get(); }

 private:
  friend struct PlayerViewType;
  Ref<SpaceBody> _rigidbody;
};

// Turns an object in the direction in which the player runs.
class PlayerRotation : public SteppedComponent {
 protected:
  void Step(float seconds) override;

 private:
  friend struct PlayerRotationType;

  float _rotationSpeed = 1;
  Ref<SpaceTransform> _player;
};

// Moves the world back to its origin whenever the player has run far, so that coordinates stay small.
class WorldPosition : public Component {
 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct WorldPositionType;

  void Apply();

  float _jumpThreshold = 1000;
  Ref<SpaceTransform> _world;
  Ref<PlayerPositionController> _playerPositionController;
};

// Raises an event once, when the player has passed an object.
class IsBehindPlayer : public SteppedComponent {
 public:
  Event<> Passed;

 protected:
  void OnEnable() override;
  void Step(float seconds) override;

 private:
  friend struct IsBehindPlayerType;

  Ref<SpaceTransform> _transform;
  float _offset = 0;
  bool _isBehind = false;
  Ref<Controller::Game> _game;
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
  bool _followX = false;  // otherwise it stays above the middle of the lane,
  float _shareOfX = 0;    // or goes this part of the way to the side
};

// Keeps an object of the screen where an object of the space is seen.
class UIFollowObject : public Component {
 protected:
  void LateUpdate() override;

 private:
  friend struct UIFollowObjectType;

  Ref<SpaceTransform> _target;
  Ref<SpaceView> _camera;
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
