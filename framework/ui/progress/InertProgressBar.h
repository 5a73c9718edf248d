#pragma once

#include "framework/ui/progress/InertProgressBarBase.h"

namespace Halvik {

// Glides to each new value in one go.
class InertProgressBar : public InertProgressBarBase {
 public:
  std::optional<float> DisplayedValue() const override;
  void SetDisplayedValue(std::optional<float> value) override;

  Event<> CompletedEvent;
  Event<float> ProgressUpdateEvent;  // with what the driven bar shows

 protected:
  Tween ProgressValue() override;

 private:
  friend struct InertProgressBarType;

  float _duration = 0.5f;
};

}  // namespace Halvik
