#pragma once

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

// Components that make their object follow another one anywhere in the tree. They update last in the frame.

namespace Parts {

class FollowerBase : public Component {
 protected:
  static constexpr int Last = 1000;
  int ExecutionOrder() const override { return Last; }
};

// Attaches to the right side of the target and optionally matches its size.
class AttachToRectRightSide : public FollowerBase {
 public:
  void SetTarget(SceneObject* target);

 protected:
  void OnEnable() override { Apply(); }
  void LateUpdate() override { Apply(); }

 private:
  friend struct AttachToRectRightSideType;
  void Apply();

  Ref<SceneObject> _targetRect;
  float _horizontalOffset = 0;
  bool _matchHeight = true;
  bool _matchWidth = true;
  bool _matchAnchors = true;
};

// Copies the target's position, rotation and scale.
class ExactFollowTransform : public FollowerBase {
 public:
  void SetTarget(SceneObject* target);

 protected:
  void LateUpdate() override { Apply(); }

 private:
  friend struct ExactFollowTransformType;
  void Apply();

  Ref<SceneObject> _transform;
  bool _position = true;
  bool _rotation = true;
  bool _scale = true;
};

// Follows the target's position on one or both axes. The offset is in the follower's canvas units.
class RectTransformFollower : public FollowerBase {
 public:
  void SetTarget(SceneObject* target);
  void SetFollower(SceneObject* follower);
  void UpdatePosition();

 protected:
  void OnEnable() override { UpdatePosition(); }
  void LateUpdate() override {
    if (_updateEveryFrame) UpdatePosition();
  }

 private:
  friend struct RectTransformFollowerType;

  Ref<SceneObject> _target;
  Ref<SceneObject> _follower;  // defaults to this object
  bool _followX = true;
  bool _followY = true;
  Vector2 _offset;
  bool _updateEveryFrame = true;
};

// Shifts the object left by a fraction of its width.
class LeftOffsetNormalized : public Component {
 public:
  void SetNormalizedOffset(float offset);  // 0 to 1
  Tween AnimateOffset(float targetOffset, float duration, Easing easing);

 protected:
  void OnEnable() override { Apply(); }
  void OnFieldsChanged() override { Apply(); }
  void OnRectChanged() override { Apply(); }

 private:
  friend struct LeftOffsetNormalizedType;
  void Apply();

  float _normalizedOffset = 0;

  float _shift = 0;  // the currently applied one
};

}  // namespace Parts
