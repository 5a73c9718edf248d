#pragma once

#include <optional>

#include "engine/animation/Tween.h"
#include "engine/scene/Event.h"
#include "framework/ui/progress/ProgressBarBase.h"

namespace Engine {
class Animator;
}

namespace Halvik {

// Animates another progress bar toward the value that was set. The first value is shown immediately.
class InertProgressBarBase : public ProgressBarBase {
 public:
  float Value() const override { return _targetValue; }
  void SetValue(float value) override;
  // Sets the value without animation or events.
  virtual void ForceSetValue(float value);

  // Returns nullopt if nothing has been shown yet or the value was invalidated.
  virtual std::optional<float> DisplayedValue() const = 0;
  virtual void SetDisplayedValue(std::optional<float> value) = 0;

 protected:
  // Creates the tween from the displayed value to the target. It must call NotifyStarted and NotifyStopped.
  virtual Tween ProgressValue() = 0;
  void NotifyStarted();
  void NotifyStopped();  // does nothing if already stopped

  void OnDisable() override;

  ProgressBarBase& DrivenBar() const { return *_progressBar; }

  bool _isDisplayedValueSet = false;

 private:
  friend struct InertProgressBarBaseType;

  Ref<ProgressBarBase> _progressBar;
  bool _invalidateOnDisable = false;
  Ref<Animator> _fxAnimator;
  Event<> _onProgressStart;
  Event<> _onProgressStop;
  std::optional<Ease> _animationCurve;  // defaults to ease-in-out

  float _targetValue = 0;
  Tween _progressBarAnimation;
  bool _isMoving = false;
};

}  // namespace Halvik
