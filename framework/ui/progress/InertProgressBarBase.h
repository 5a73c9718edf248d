#pragma once

#include <optional>

#include "engine/animation/Tween.h"
#include "engine/scene/Event.h"
#include "framework/ui/progress/ProgressBarBase.h"

namespace Engine {
class Animator;
}

namespace Halvik {

// Lets the value that the player sees follow the one that was set. The first one shows at once. Another bar does the
// drawing.
class InertProgressBarBase : public ProgressBarBase {
 public:
  float Value() const override { return _targetValue; }
  void SetValue(float value) override;
  // Without any motion or notice.
  virtual void ForceSetValue(float value);

  // None: nothing was shown yet, or what was shown no longer counts.
  virtual std::optional<float> DisplayedValue() const = 0;
  virtual void SetDisplayedValue(std::optional<float> value) = 0;

 protected:
  // The way from what is shown to the target. It tells when it begins to move and when it stops.
  virtual Tween ProgressValue() = 0;
  void NotifyStarted();
  void NotifyStopped();  // unless it stands already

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
  std::optional<Ease> _animationCurve;  // none: slow at both ends

  float _targetValue = 0;
  Tween _progressBarAnimation;
  bool _isMoving = false;
};

}  // namespace Halvik
