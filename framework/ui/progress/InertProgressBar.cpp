/*
 * Moves the driven bar to the target with one tween and reads the displayed value back from that
 * bar, so no second copy of it is kept.
 */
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
  // The driven bar cannot represent "nothing shown", so the flag records it and the bar is set to
  // 0.
  _isDisplayedValueSet = value.has_value();
  DrivenBar().SetValue(value.value_or(0));
}

Tween InertProgressBar::ProgressValue() {
  const auto shown = [this] { return DisplayedValue().value_or(0); };
  return Tween::To(this, shown, Value(), _duration, [this](float value) { SetDisplayedValue(value); })
      .OnStart([this] { NotifyStarted(); })
      .OnStep([this] { ProgressUpdateEvent.Invoke(DrivenBar().Value()); })
      .OnComplete([this] {
        // Completion listeners run before the stop notification.
        CompletedEvent.Invoke();
        NotifyStopped();
      });
}

}  // namespace Halvik
