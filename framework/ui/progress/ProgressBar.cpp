/*
 * Draws one stored value between 0 and 1 in several ways: by anchors, scale, image fill or alpha,
 * or by passing it on to other bars. StoredProgressBar::SetValue clamps and stores the value and
 * then calls OnValueChanged, so the overrides here read Value() and need no range check of their
 * own. The bars that stretch a piece share StoredProgressBar::Fill, which takes the share of each
 * axis.
 */
#include "framework/ui/progress/ProgressBar.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Image.h"

namespace Halvik {

using Orientation = ProgressBar::Orientation;
ENUM(Orientation, Horizontal, Vertical);

TYPE(ProgressBar, StoredProgressBar) {
  Field("_foregroundTransform", &ProgressBar::_foregroundTransform);
  Field("_orientation", &ProgressBar::_orientation);
}
TYPE(AlphaProgressBar, ProgressBar) {
  Field("_backgroundTransform", &AlphaProgressBar::_backgroundTransform).Optional();
  Field("_left", &AlphaProgressBar::_left);
  Field("_right", &AlphaProgressBar::_right);
  Field("_minAlpha", &AlphaProgressBar::_minAlpha);
  Field("_maxAlpha", &AlphaProgressBar::_maxAlpha);
}
TYPE(MiddlePointProgressBar, StoredProgressBar) {
  Field("_leftTransform", &MiddlePointProgressBar::_leftTransform);
  Field("_rightTransform", &MiddlePointProgressBar::_rightTransform);
}
TYPE(ProgressBarTransform, StoredProgressBar) {
  Field("_foregroundTransform", &ProgressBarTransform::_foregroundTransform);
}
TYPE(FilledProgressBar, StoredProgressBar) {
  Field("_image", &FilledProgressBar::_image);
}
TYPE(ProgressBarBroadcast, StoredProgressBar) {
  Field("_progressBars", &ProgressBarBroadcast::_progressBars);
}

void ProgressBar::OnValueChanged() {
  if (!_foregroundTransform) {
    WarnAboutMissing("_foregroundTransform");
    return;
  }
  const bool isHorizontal = _orientation == Orientation::Horizontal;
  // A value of 0.25 fills (0.25, 1) when horizontal and (1, 0.25) when vertical.
  Fill(*_foregroundTransform, isHorizontal ? Vector2{Value(), 1} : Vector2{1, Value()});
}

void AlphaProgressBar::OnValueChanged() {
  ProgressBar::OnValueChanged();
  // std::clamp is undefined if its lower bound exceeds the upper, so limits entered in reverse are
  // put in order first.
  const float low = std::min(_minAlpha, _maxAlpha);
  const float high = std::max(_minAlpha, _maxAlpha);
  if (_backgroundTransform) Fill(*_backgroundTransform, {1 - Value(), 1});
  // With limits 0.2 and 0.8, a value of 0.9 gives the left image 0.8 and the right one 0.2.
  if (_left) _left->SetAlpha(std::clamp(Value(), low, high));
  if (_right) _right->SetAlpha(std::clamp(1 - Value(), low, high));
}

void MiddlePointProgressBar::OnValueChanged() {
  // Both sides are required: if one is missing, neither is changed, so the two shares still add up
  // to 1.
  if (!_leftTransform || !_rightTransform) {
    WarnAboutMissing("transform");
    return;
  }
  Fill(*_leftTransform, {Value(), 1});
  Fill(*_rightTransform, {1 - Value(), 1});
}

void ProgressBarTransform::OnValueChanged() {
  if (!_foregroundTransform) {
    WarnAboutMissing("_foregroundTransform");
    return;
  }
  // Only the scale changes here, so the anchors and size keep their layout values.
  _foregroundTransform->Rect().SetScale(Vector2{Value(), 1});
}

void FilledProgressBar::OnValueChanged() {
  if (_image) _image->SetFillAmount(Value());
}

void ProgressBarBroadcast::OnValueChanged() {
  for (const Ref<ProgressBarBase>& bar : _progressBars) {
    // Each bar receives the clamped value and applies its own SetValue rules. Empty entries are
    // skipped.
    if (bar) bar->SetValue(Value());
  }
}

}  // namespace Halvik
