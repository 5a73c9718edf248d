#pragma once

#include "framework/ui/progress/InertProgressBarBase.h"

namespace Halvik {

// A bar that wraps around: 2.3 means two full loops and shows 0.3. The animation stops at each whole number, showing a
// full bar when rising and an empty one when falling.
class LoopingInertProgressBar : public InertProgressBarBase {
 public:
  enum class TimingMode {
    PerSegment,  // each segment takes its share of _duration, followed by a pause
    Global,      // the whole animation takes _fullDuration, without pauses
  };
  struct Progress {
    int LoopsFinished = 0;
    float ProgressBarValue = 0;
  };

  // Sets the number of loops; negative means unlimited. The last loop stays full.
  void SetLoopsAmount(int loops);

  void ForceSetValue(float value) override;
  std::optional<float> DisplayedValue() const override;
  void SetDisplayedValue(std::optional<float> value) override;

  Event<> CompletedEvent;
  Event<int> EdgeReachedEvent;  // receives the number of completed loops
  Event<Progress> ProgressUpdateEvent;

 protected:
  Tween ProgressValue() override;

 private:
  friend struct LoopingInertProgressBarType;

  enum class ProgressDirection { Rising, Shrinking };
  // A whole number is the end of one loop and the beginning of the next.
  enum class EdgeCaseStrategy { Full, Empty };

  bool IsEdge(float value) const;
  float StepEnd(float from, float remaining, ProgressDirection direction) const;
  void AppendStep(const TweenSequence& sequence, float end, float seconds);
  void Complete();

  TimingMode _timingMode = TimingMode::PerSegment;
  float _fullDuration = 1;
  float _duration = 0.5f;
  float _onEdgeReachedPauseTime = 0.3f;
  float _epsilon = 0.00001f;

  EdgeCaseStrategy _edgeCaseStrategy = EdgeCaseStrategy::Empty;
  int _finishedLoops = 0;
  std::optional<int> _allLoopsAmount;
};

}  // namespace Halvik
