#pragma once

#include "framework/ui/progress/InertProgressBarBase.h"

namespace Halvik {

// Animates to each new value in a single tween.
class InertProgressBar : public InertProgressBarBase {
 public:
  std::optional<float> DisplayedValue() const override;
  void SetDisplayedValue(std::optional<float> value) override;

  Event<> CompletedEvent;
  Event<float> ProgressUpdateEvent;  // receives the displayed value

 protected:
  Tween ProgressValue() override;

 private:
  friend struct InertProgressBarType;

  float _duration = 0.5f;
};

}  // namespace Halvik
