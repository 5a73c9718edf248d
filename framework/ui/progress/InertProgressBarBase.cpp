/*
 * Separates the target, which Value returns, from the displayed value, which a subclass tween
 * moves toward it. SetValue picks between showing a value at once and starting that tween, and the
 * tween reports back through NotifyStarted and NotifyStopped.
 */
#include "framework/ui/progress/InertProgressBarBase.h"

#include "engine/animation/Animator.h"
#include "engine/base/Type.h"
#include "framework/core/util/FloatExtensions.h"

namespace Halvik {

TYPE(InertProgressBarBase, ProgressBarBase) {
  Field("_progressBar", &InertProgressBarBase::_progressBar);
  Field("_invalidateOnDisable", &InertProgressBarBase::_invalidateOnDisable);
  Field("_fxAnimator", &InertProgressBarBase::_fxAnimator).Optional();
  Field("_animationCurve", &InertProgressBarBase::_animationCurve);
  Event("_onProgressStart", &InertProgressBarBase::_onProgressStart);
  Event("_onProgressStop", &InertProgressBarBase::_onProgressStop);
}

void InertProgressBarBase::SetValue(float value) {
  const std::optional<float> displayed = DisplayedValue();
  // An equal target is ignored only if something is displayed. A fresh bar has target 0, and
  // SetValue(0) must still show it.
  if (displayed && AlmostEquals(_targetValue, value)) return;
  // Stored before ProgressValue is called, because that reads the target through Value().
  _targetValue = value;
  // Stop the old animation even if it happens to be showing the new value.
  const bool wasUnderWay = _progressBarAnimation.IsPlaying();
  _progressBarAnimation.Kill();
  if (!displayed) {
    SetDisplayedValue(value);
  } else if (wasUnderWay || !AlmostEquals(*displayed, value)) {
    _progressBarAnimation = ProgressValue().SetEase(_animationCurve ? Easing(*_animationCurve) : Curve::EaseInOut());
  }
}

void InertProgressBarBase::ForceSetValue(float value) {
  _progressBarAnimation.Kill();
  SetDisplayedValue(value);
  _targetValue = value;
}

void InertProgressBarBase::OnDisable() {
  _progressBarAnimation.Finish();
  // Comes after Finish, since the tween's callbacks write the displayed value and would undo the
  // invalidation.
  if (_invalidateOnDisable) SetDisplayedValue({});
}

void InertProgressBarBase::NotifyStarted() {
  _isMoving = true;
  if (_fxAnimator) {
    // Signed distance: from 0.3 to 0.8 gives 0.5, and the way back gives -0.5.
    _fxAnimator->SetFloat("valueDif", _targetValue - DisplayedValue().value_or(0));
    _fxAnimator->SetBool("isMoving", true);
  }
  _onProgressStart.Invoke();
}
void InertProgressBarBase::NotifyStopped() {
  if (!std::exchange(_isMoving, false)) return;
  if (_fxAnimator) _fxAnimator->SetBool("isMoving", false);
  _onProgressStop.Invoke();
}

}  // namespace Halvik
