#pragma once

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

// Components that keep their object where another one is, wherever the two are in the tree. They move last in a frame.

namespace Parts {

class FollowerBase : public Component {
 protected:
  static constexpr int Last = 1000;
  int ExecutionOrder() const override { return Last; }
};

// At the right side of another rectangle, and as large.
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

// Exactly where another object is.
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

// Over another object, on one axis or both. Offsets are units of the follower's canvas.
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
  Ref<SceneObject> _follower;  // none: its own object
  bool _followX = true;
  bool _followY = true;
  Vector2 _offset;
  bool _updateEveryFrame = true;
};

// Lies further left than its template says, by a share of its width.
class LeftOffsetNormalized : public Component {
 public:
  void SetNormalizedOffset(float offset);  // 0 to 1
  Tween AnimateOffset(float targetOffset, float duration, Easing easing);

 protected:
  void OnEnable() override { Apply(); }
  void OnFieldsChanged() override { Apply(); }

 private:
  friend struct LeftOffsetNormalizedType;
  void Apply();

  float _normalizedOffset = 0;

  float _lastOffset = 0;  // that is applied now
  float _lastShift = 0;   // and the way that it made
};

}  // namespace Parts
