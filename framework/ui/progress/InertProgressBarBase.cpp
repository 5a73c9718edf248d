#include "framework/ui/progress/InertProgressBarBase.h"

#include "engine/animation/Animator.h"
#include "engine/base/Type.h"
#include "framework/core/util/FloatExtensions.h"

namespace Halvik {

TYPE(InertProgressBarBase, ProgressBarBase) {
  Field("_progressBar", &InertProgressBarBase::_progressBar);
  Field("_invalidateOnDisable", &InertProgressBarBase::_invalidateOnDisable);
  Field("_fxAnimator", &InertProgressBarBase::_fxAnimator);
  Field("_animationCurve", &InertProgressBarBase::_animationCurve);
  Event("_onProgressStart", &InertProgressBarBase::_onProgressStart);
  Event("_onProgressStop", &InertProgressBarBase::_onProgressStop);
}

void InertProgressBarBase::SetValue(float value) {
  const std::optional<float> displayed = DisplayedValue();
  if (displayed && AlmostEquals(_targetValue, value)) return;
  _targetValue = value;
  if (!displayed) {
    SetDisplayedValue(value);
  } else if (!AlmostEquals(*displayed, value)) {
    ProgressValue();
  }
}

void InertProgressBarBase::ForceSetValue(float value) {
  SetDisplayedValue(value);
  _targetValue = value;
}

void InertProgressBarBase::TellStart() {
  if (_fxAnimator) {
    _fxAnimator->SetFloat("valueDif", _targetValue - DisplayedValue().value_or(0));
    _fxAnimator->SetBool("isMoving", true);
  }
  _onProgressStart.Invoke();
}
void InertProgressBarBase::TellStop() {
  if (_fxAnimator) _fxAnimator->SetBool("isMoving", false);
  _onProgressStop.Invoke();
}

Easing InertProgressBarBase::MotionEasing() const {
  return Easing::Parse(_animationCurve).value_or(Curve::EaseInOut());
}

}  // namespace Halvik
