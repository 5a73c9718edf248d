#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

namespace Halvik {

class SceneCamera;

// Keeps its object over an object of a zone, while that zone is visible.
class UIFollowWorldTarget : public Component {
 public:
  void SetTarget(Ref<SceneObject> target) { _target = std::move(target); }  // null stops following

 protected:
  void OnEnable() override;
  void LateUpdate() override;

 private:
  friend struct UIFollowWorldTargetType;

  Ref<SceneObject> _target;
  Ref<SceneCamera> _targetCamera;
};

// Marks the UI object that a ZoneCameraFollowUI follows.
class ZoneLocationUITarget : public Component {};

// Moves the camera on its object together with a UI marker.
class ZoneCameraFollowUI : public Component {
 public:
  // Restarts from the current positions. With null, the first marker in the scene is followed.
  void SetTarget(Ref<ZoneLocationUITarget> target);

 protected:
  void Awake() override { Initialize(); }
  void Start() override;
  void Update() override;

 private:
  friend struct ZoneCameraFollowUIType;

  void Initialize();
  Vector3 MarkerPosition() const;

  float _ratio = 1;  // camera units per canvas unit
  Ref<ZoneLocationUITarget> _targetReference;

  Ref<SceneCamera> _camera;
  Vector3 _initial;
  Vector3 _camInitial;
  bool _initialized = false;
};

}  // namespace Halvik
