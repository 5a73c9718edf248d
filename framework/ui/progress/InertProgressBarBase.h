#pragma once

#include <optional>
#include <string>

#include "engine/math/Easing.h"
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
  // Begins the way from what is shown to the target, in place of one that is under way. Tells its begin and end.
  virtual void ProgressValue() = 0;
  void TellStart();
  void TellStop();

  ProgressBarBase& DrivenBar() const { return *_progressBar; }
  bool InvalidatesOnDisable() const { return _invalidateOnDisable; }
  Easing MotionEasing() const;

  bool _isDisplayedValueSet = false;

 private:
  friend struct InertProgressBarBaseType;

  Ref<ProgressBarBase> _progressBar;
  bool _invalidateOnDisable = false;
  Ref<Animator> _fxAnimator;
  Event<> _onProgressStart;
  Event<> _onProgressStop;
  std::string _animationCurve;  // the name of an easing; none: slow at both ends

  float _targetValue = 0;
};

}  // namespace Halvik
