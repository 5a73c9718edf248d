#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/animation/Tween.h"
#include "framework/ui/progress/ProgressBar.h"

namespace Halvik {

class MultiSwitch;

// A progress bar that can animate to a new value.
class DynamicProgressBar : public ProgressBar {
 public:
  using Action = std::function<void()>;

  void SetupValue(float targetValue, bool animate = false, Action onUpdate = {}, Action onEnd = {}, float duration = 1,
                  bool independentTimeScale = false);
  // Starts from `currentValue`.
  void SetupValue(float currentValue, float targetValue, bool animate = false);

  float CurrentValue() const { return _currentValue; }  // -1 until set
  float Duration() const { return _duration; }

 protected:
  // Shows the current value.
  virtual void SetupValue();

 private:
  friend struct DynamicProgressBarType;

  void ShowCurrent();
  void Animate(bool independentTimeScale, Action onUpdate, Action onEnd);

  float _duration = 1;
  Ref<MultiSwitch> _onProgressBarIsFullSwitch;

  Tween _progressAnimation;
  float _currentValue = -1;
  float _targetValue = -1;
};

// A level bar: the integer part of the value is the level and the fraction is the progress to the next. The animation
// fills the bar once per level.
class DynamicProgressBarWithThresholds : public DynamicProgressBar {
 public:
  void Setup(std::uint16_t currentIndex, std::uint16_t maxValue, std::int64_t target,
             std::vector<std::uint32_t> thresholds, bool animate, Action onUpdate);

  using DynamicProgressBar::SetupValue;

  float CurrentProgressValue() const { return CurrentValue(); }

 protected:
  void SetupValue() override;

 private:
  friend struct DynamicProgressBarWithThresholdsType;

  bool _setBarToFullOnMaxValue = false;
  Action _onUpdate;
  float _maxValue = 0;
};

}  // namespace Halvik
