/*
 * Moves a bar from its current value to a target, at once or with a tween. Both ways store
 * _currentValue and then call the virtual SetupValue(), which turns it into what the bar shows.
 * The base version passes the value on as it is, while the threshold version treats it as level
 * plus fraction and passes on the fraction. Setup computes such a value from the thresholds and
 * hands it to the same animation code.
 */
#include "framework/ui/progress/DynamicProgressBar.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Type.h"
#include "framework/core/util/FloatExtensions.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Halvik {

TYPE(DynamicProgressBar, ProgressBar) {
  Field("_duration", &DynamicProgressBar::_duration);
  Field("_onProgressBarIsFullSwitch", &DynamicProgressBar::_onProgressBarIsFullSwitch).Optional();
}
TYPE(DynamicProgressBarWithThresholds, DynamicProgressBar) {
  Field("_setBarToFullOnMaxValue", &DynamicProgressBarWithThresholds::_setBarToFullOnMaxValue);
}

void DynamicProgressBar::SetupValue() {
  SetValue(_currentValue);
}
void DynamicProgressBar::ShowCurrent() {
  SetupValue();
  if (_onProgressBarIsFullSwitch) _onProgressBarIsFullSwitch->SetState(_currentValue >= 1);
}

void DynamicProgressBar::SetupValue(float currentValue, float targetValue, bool animate) {
  _currentValue = currentValue;
  ShowCurrent();
  SetupValue(targetValue, animate);
}

void DynamicProgressBar::SetupValue(float targetValue, bool animate, Action onUpdate, Action onEnd, float duration,
                                    bool independentTimeScale) {
  _targetValue = targetValue;
  _duration = duration;
  // The old tween has to go first, or it would keep writing _currentValue against the new one.
  _progressAnimation.Kill();
  if (animate && !AlmostEquals(_currentValue, targetValue)) {
    Animate(independentTimeScale, std::move(onUpdate), std::move(onEnd));
    return;
  }
  // With no animation, or no distance to cover, onEnd runs before this call returns and onUpdate
  // is not called.
  _currentValue = targetValue;
  ShowCurrent();
  if (onEnd) onEnd();
}

void DynamicProgressBar::Animate(bool independentTimeScale, Action onUpdate, Action onEnd) {
  // The tween only stores the value. The step handler then draws it, so onUpdate runs after the
  // bar has changed.
  _progressAnimation = Tween::FromTo(this, _currentValue, _targetValue, _duration, [this](float value) {
                         _currentValue = value;
                       }).OnStep([this, onUpdate = std::move(onUpdate)] {
    SetupValue();
    if (onUpdate) onUpdate();
    if (_onProgressBarIsFullSwitch) _onProgressBarIsFullSwitch->SetState(_currentValue >= 1);
  });
  if (onEnd) _progressAnimation.OnComplete(std::move(onEnd));
  if (independentTimeScale) _progressAnimation.SetUnscaled();
}

void DynamicProgressBarWithThresholds::Setup(std::uint16_t currentIndex, std::uint16_t maxValue, std::int64_t target,
                                             std::vector<std::uint32_t> thresholds, bool animate, Action onUpdate) {
  // SetupValue() reads _onUpdate and _maxValue and may run before this method returns, so both are
  // stored first.
  _onUpdate = std::move(onUpdate);
  _maxValue = maxValue;
  std::ranges::sort(thresholds);
  const std::size_t next = std::size_t{currentIndex} + 1;
  // For index 1 and thresholds 10, 20 and 40, the next threshold is 40. A target of 10 then gives
  // 10 / 40 + 1 = 1.25, shown as a quarter of a bar. Past the end of the list, the last threshold
  // is used.
  const std::uint32_t threshold = thresholds.empty() ? 0 : thresholds[std::min(next, thresholds.size() - 1)];
  // A zero threshold counts as the maximum level.
  const float value =
      threshold == 0 ? _maxValue : static_cast<float>(target) / static_cast<float>(threshold) + currentIndex;
  DynamicProgressBar::SetupValue(std::min(value, _maxValue), animate);
}

void DynamicProgressBarWithThresholds::SetupValue() {
  const float precision = 0.000001f * std::max(std::abs(CurrentValue()), std::abs(_maxValue));
  const bool isAtMost = std::abs(CurrentValue() - _maxValue) <= precision;
  // The remainder of a whole number is 0, so a bar at maximum level 3 would look empty. The flag
  // shows it full instead.
  SetValue(_setBarToFullOnMaxValue && isAtMost ? 1 : std::fmod(CurrentValue(), 1.f));
  if (_onUpdate) _onUpdate();
}

}  // namespace Halvik
