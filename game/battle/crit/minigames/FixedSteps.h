#pragma once

#include <algorithm>

#include "framework/ui/panels/PlayClock.h"

namespace Zemlo {

// Runs a game in steps of 1/60 s, so that its speed does not depend on the frame rate.
class FixedSteps {
 public:
  static constexpr float StepSeconds = 1.f / 60;

  // Call it in every frame. After a long frame, the game loses time instead of jumping.
  template <class F>
  void Run(const Component& game, F step) {
    constexpr float LongestFrame = 0.25f;
    constexpr float Rounding = 1e-4f;
    _seconds += std::min(PlayClock::DeltaTime(game), LongestFrame);
    for (; _seconds + Rounding >= StepSeconds; _seconds -= StepSeconds) step();
  }

 private:
  float _seconds = 0;
};

}  // namespace Zemlo
