#pragma once

#include "engine/animation/Tween.h"
#include "framework/ui/progress/InertProgressBarBase.h"

namespace Halvik {

// Glides to each new value in one go.
class InertProgressBar : public InertProgressBarBase {
 public:
  void ForceSetValue(float value) override;
  std::optional<float> DisplayedValue() const override;
  void SetDisplayedValue(std::optional<float> value) override;

  Event<> CompletedEvent;
  Event<float> ProgressUpdateEvent;  // with what the driven bar shows

 protected:
  void ProgressValue() override;
  void OnDisable() override;

 private:
  friend struct InertProgressBarType;

  float _duration = 0.5f;
  Tween _progressBarAnimation;
};

}  // namespace Halvik
