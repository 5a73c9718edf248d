#pragma once

#include "framework/ui/progress/InertProgressBarBase.h"

namespace Halvik {

// Counts how often the bar was filled: at 2.3 it was filled twice and shows 0.3. On its way it stops at each end of the
// bar, which shows full while rising and empty while falling.
class LoopingInertProgressBar : public InertProgressBarBase {
 public:
  enum class TimingMode {
    PerSegment,  // each way between two ends takes its share of _duration, then there is a pause
    Global,      // all of it takes _fullDuration, without pauses
  };
  struct Progress {
    int LoopsFinished = 0;
    float ProgressBarValue = 0;
  };

  // How many loops there are; below 0 they have no end. The last one stays full.
  void SetLoopsAmount(int loops);

  void ForceSetValue(float value) override;
  std::optional<float> DisplayedValue() const override;
  void SetDisplayedValue(std::optional<float> value) override;

  Event<> CompletedEvent;
  Event<int> EdgeReachedEvent;  // with the number of loops up to there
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
