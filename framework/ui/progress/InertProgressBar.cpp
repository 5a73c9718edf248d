#include "framework/ui/progress/InertProgressBar.h"

#include "engine/base/Type.h"

namespace Halvik {

TYPE(InertProgressBar, InertProgressBarBase) {
  Field("_duration", &InertProgressBar::_duration);
  Event("onCompleted", &InertProgressBar::CompletedEvent);
  Event("onProgressUpdate", &InertProgressBar::ProgressUpdateEvent);
}

std::optional<float> InertProgressBar::DisplayedValue() const {
  return _isDisplayedValueSet ? std::optional(DrivenBar().Value()) : std::nullopt;
}
void InertProgressBar::SetDisplayedValue(std::optional<float> value) {
  _isDisplayedValueSet = value.has_value();
  DrivenBar().SetValue(value.value_or(0));
}

void InertProgressBar::ForceSetValue(float value) {
  _progressBarAnimation.Kill();
  InertProgressBarBase::ForceSetValue(value);
}

void InertProgressBar::ProgressValue() {
  _progressBarAnimation.Kill();
  _progressBarAnimation = Tween::To(
                              this, [this] { return DisplayedValue().value_or(0); }, Value(), _duration,
                              [this](float value) { SetDisplayedValue(value); })
                              .SetEase(MotionEasing())
                              .OnStart([this] { TellStart(); })
                              .OnStep([this] { ProgressUpdateEvent.Invoke(DrivenBar().Value()); })
                              .OnComplete([this] {
                                CompletedEvent.Invoke();
                                TellStop();
                              });
}

void InertProgressBar::OnDisable() {
  _progressBarAnimation.Finish();
  if (InvalidatesOnDisable()) SetDisplayedValue({});
}

}  // namespace Halvik
