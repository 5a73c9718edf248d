#pragma once

#include <optional>
#include <vector>

#include "engine/math/Easing.h"
#include "engine/math/Vector3.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Engine {
class SpaceTransform;
class Trail;
}  // namespace Engine

namespace Zemlo::ArithmeticRun {

// Makes an object larger while it is low on the screen, which is near the viewer.
class ChangeSizeDistanceFromCamera : public Component {
 protected:
  void Update() override;

 private:
  friend struct ChangeSizeDistanceFromCameraType;

  Ref<SceneObject> _transform;
  float _minSize = 0.5f;
  float _maxSize = 1;
  std::optional<Ease> _curve;  // linear by default
};

// Fits an object to the width of the lane.
class ChangeSizeLevelWidth : public Component {
 public:
  enum class Mode { StretchX, Proportionally };

 protected:
  void OnEnable() override;

 private:
  friend struct ChangeSizeLevelWidthType;

  Mode _mode = Mode::StretchX;
  Ref<SpaceTransform> _transform;
  float _widthMultiplier = 1;
};

// Gives its MeshGraphic a square piece of ground, from its corner.
class GroundPatch : public Component {
 protected:
  void OnEnable() override;

 private:
  friend struct GroundPatchType;
  std::int32_t _size = 1;
};

// Keeps the size of an object whose parent is scaled.
class KeepWorldScale : public Component {
 protected:
  void LateUpdate() override;

 private:
  friend struct KeepWorldScaleType;

  Vector3 _cachedWorldScale{1, 1, 1};
  Vector3 _scaleToKeep{1, 1, 1};
};

class TrailRendererEmittingMultiSwitch : public BasicMultiSwitch {
 protected:
  void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode animationMode) override;

 private:
  friend struct TrailRendererEmittingMultiSwitchType;

  std::vector<bool> _emitting;  // by state
  Ref<Trail> _trail;
};

// Puts an object at one of several places.
class TransformLocalPositionMultiSwitch : public BasicMultiSwitch {
 protected:
  void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode animationMode) override;

 private:
  friend struct TransformLocalPositionMultiSwitchType;

  Ref<SpaceTransform> _target;
  std::vector<Vector3> _positions;  // by state
};

}  // namespace Zemlo::ArithmeticRun
