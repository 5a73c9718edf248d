/*
 * Positions objects by a target or by their own width. The three followers share a pattern:
 * setting a target applies it at once, LateUpdate applies it again, and without a target nothing
 * happens. LeftOffsetNormalized has no target; it remembers the shift it has applied in _shift, so
 * that repeated calls do not add up.
 */
#include "parts/view/layout/Followers.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

namespace Parts {

TYPE(AttachToRectRightSide, Component) {
  Field("_targetRect", &AttachToRectRightSide::_targetRect);
  Field("_horizontalOffset", &AttachToRectRightSide::_horizontalOffset);
  Field("_matchHeight", &AttachToRectRightSide::_matchHeight);
  Field("_matchWidth", &AttachToRectRightSide::_matchWidth);
  Field("_matchAnchors", &AttachToRectRightSide::_matchAnchors);
}
TYPE(ExactFollowTransform, Component) {
  Field("_transform", &ExactFollowTransform::_transform);
  Field("_position", &ExactFollowTransform::_position);
  Field("_rotation", &ExactFollowTransform::_rotation);
  Field("_scale", &ExactFollowTransform::_scale);
}
TYPE(RectTransformFollower, Component) {
  Field("_target", &RectTransformFollower::_target);
  Field("_follower", &RectTransformFollower::_follower).Optional();
  Field("_followX", &RectTransformFollower::_followX);
  Field("_followY", &RectTransformFollower::_followY);
  Field("_offset", &RectTransformFollower::_offset);
  Field("_updateEveryFrame", &RectTransformFollower::_updateEveryFrame);
}
TYPE(LeftOffsetNormalized, Component) {
  Field("_normalizedOffset", &LeftOffsetNormalized::_normalizedOffset);
}

void AttachToRectRightSide::SetTarget(SceneObject* target) {
  _targetRect = target;
  Apply();
}

void AttachToRectRightSide::Apply() {
  if (!_targetRect) return;
  const RectTransform& target = _targetRect->Rect();
  RectTransform& own = Host().Rect();
  if (_matchAnchors) {
    own.SetAnchors(target.AnchorMin(), target.AnchorMax());
    own.SetPivot(target.Pivot());
  }
  own.SetSizeDelta({_matchWidth ? target.SizeDelta().X : own.SizeDelta().X,
                    _matchHeight ? target.SizeDelta().Y : own.SizeDelta().Y});
  // Half of both widths lies between the centres: a target 200 wide and an own width of 100 give
  // 150, plus the offset. With centred pivots and no offset the edges touch. The own width is read
  // here, so the size has to be set before.
  own.SetWorldPosition(target.ToWorld().Point({(target.Width() + own.Width()) / 2 + _horizontalOffset, 0}));
}

void ExactFollowTransform::SetTarget(SceneObject* target) {
  _transform = target;
  Apply();
}

void ExactFollowTransform::Apply() {
  if (!_transform) return;
  const RectTransform& target = _transform->Rect();
  if (_position) Host().Rect().SetWorldPosition(target.WorldPosition());
  if (_rotation) Host().Rect().SetWorldRotation(target.WorldRotation());
  if (_scale) Host().Rect().SetScale(target.Scale());
}

void RectTransformFollower::SetTarget(SceneObject* target) {
  _target = target;
  UpdatePosition();
}
void RectTransformFollower::SetFollower(SceneObject* follower) {
  _follower = follower;
  UpdatePosition();
}

void RectTransformFollower::UpdatePosition() {
  SceneObject& follower = _follower ? *_follower : Host();
  const Canvas* canvas = Canvas::RootOf(follower);
  if (!_target || canvas == nullptr) return;
  const RectTransform& space = canvas->Host().Rect();
  // Both positions are compared in the space of the root canvas, so the offset and the followed
  // axes are those of the canvas. With the target at (100, 40), an offset of (10, 0) and the
  // follower at (5, 7), following X alone gives (110, 7).
  const Vector2 wanted = space.ToLocal(_target->Rect().WorldPosition()) + _offset;
  const Vector2 now = space.ToLocal(follower.Rect().WorldPosition());
  const Vector2 next{_followX ? wanted.X : now.X, _followY ? wanted.Y : now.Y};
  follower.Rect().SetWorldPosition(space.ToWorld().Point(next));
  follower.Rect().SetDepth(0);
}

void LeftOffsetNormalized::SetNormalizedOffset(float offset) {
  _normalizedOffset = std::clamp(offset, 0.f, 1.f);
  Apply();
}

Tween LeftOffsetNormalized::AnimateOffset(float targetOffset, float duration, Easing easing) {
  // An earlier animation that ran on would write _normalizedOffset as well, and the two would
  // fight over it.
  Tween::KillAll(this);
  return Tween::To(
             this, [this] { return _normalizedOffset; }, std::clamp(targetOffset, 0.f, 1.f), duration,
             [this](float offset) { SetNormalizedOffset(offset); })
      .SetEase(std::move(easing));
}

void LeftOffsetNormalized::Apply() {
  RectTransform& rect = Host().Rect();
  const float shift = rect.Width() * _normalizedOffset;
  // While the component is not running, the new offset is only stored; OnEnable applies it later.
  if (!IsRunning() || shift == _shift) return;
  // Moves by the difference only, which keeps the position that others gave the object. At a width
  // of 200, going from 0.25 to 0.5 raises the shift from 50 to 100 and moves it 50 further left.
  rect.SetAnchoredPosition(rect.AnchoredPosition() + Vector2{_shift - shift, 0});
  _shift = shift;
}

}  // namespace Parts
