/*
 * Shows a value that can exceed 1 on a bar that holds 0 to 1, by keeping the whole loops in
 * _finishedLoops and the rest in the driven bar. ProgressValue cuts the way to the target at whole
 * numbers and appends one step for each piece. Each step writes through SetDisplayedValue, where
 * _edgeCaseStrategy decides how a whole number looks. Complete then resets that strategy and
 * writes the exact target.
 */
#include "framework/ui/progress/LoopingInertProgressBar.h"

#include <cmath>

#include "engine/base/Type.h"

namespace Halvik {

using TimingMode = LoopingInertProgressBar::TimingMode;
ENUM(TimingMode, PerSegment, Global);

TYPE(LoopingInertProgressBar, InertProgressBarBase) {
  Field("_timingMode", &LoopingInertProgressBar::_timingMode);
  Field("_fullDuration", &LoopingInertProgressBar::_fullDuration);
  Field("_duration", &LoopingInertProgressBar::_duration);
  Field("_onEdgeReachedPauseTime", &LoopingInertProgressBar::_onEdgeReachedPauseTime);
  Field("_epsilon", &LoopingInertProgressBar::_epsilon);
  Event("onCompleted", &LoopingInertProgressBar::CompletedEvent);
  Event("onEdgeReached", &LoopingInertProgressBar::EdgeReachedEvent);
  Handler("SetLoopsAmount", &LoopingInertProgressBar::SetLoopsAmount);
}

void LoopingInertProgressBar::SetLoopsAmount(int loops) {
  _allLoopsAmount = loops < 0 ? std::nullopt : std::optional(loops);
}

bool LoopingInertProgressBar::IsEdge(float value) const {
  return std::abs(value - std::round(value)) < _epsilon;
}

std::optional<float> LoopingInertProgressBar::DisplayedValue() const {
  if (!_isDisplayedValueSet) return std::nullopt;
  return DrivenBar().Value() + static_cast<float>(_finishedLoops);
}

void LoopingInertProgressBar::SetDisplayedValue(std::optional<float> value) {
  _isDisplayedValueSet = value.has_value();
  if (!value) {
    DrivenBar().SetValue(0);
    return;
  }
  // With 3 loops, both 3 and 3.7 become 2 finished loops and a full bar. This is tested before the
  // edge case, which could show 3 as an empty bar.
  if (_allLoopsAmount && *value > static_cast<float>(*_allLoopsAmount) - _epsilon) {
    _finishedLoops = *_allLoopsAmount - 1;
    DrivenBar().SetValue(1);
  } else if (IsEdge(*value)) {
    // A value of 2 is stored as 1 loop plus a full bar, or as 2 loops plus an empty one.
    // DisplayedValue reads 2 either way.
    const bool isFull = _edgeCaseStrategy == EdgeCaseStrategy::Full;
    _finishedLoops = static_cast<int>(std::round(*value)) - (isFull ? 1 : 0);
    DrivenBar().SetValue(isFull ? 1 : 0);
  } else {
    // Rounding down keeps the fraction positive below zero too: -0.3 becomes loop -1 and 0.7.
    _finishedLoops = static_cast<int>(std::floor(*value));
    DrivenBar().SetValue(*value - std::floor(*value));
  }
}

void LoopingInertProgressBar::ForceSetValue(float value) {
  // An interrupted rising animation may have left Full behind, which would show a forced whole
  // number as a full bar.
  _edgeCaseStrategy = EdgeCaseStrategy::Empty;
  InertProgressBarBase::ForceSetValue(value);
}

float LoopingInertProgressBar::StepEnd(float from, float remaining, ProgressDirection direction) const {
  const bool isRising = direction == ProgressDirection::Rising;
  // On an edge, rounding up or down would return the same number and the step would have no
  // length, so a full loop is allowed instead. From 2 with 1.5 remaining, rising ends at 3. From
  // 2.3 with 0.5 remaining, falling ends at 2.
  if (IsEdge(from)) return from + (isRising ? 1.f : -1.f) * std::min(remaining, 1.f);
  return isRising ? std::min(from + remaining, std::ceil(from)) : std::max(from - remaining, std::floor(from));
}

Tween LoopingInertProgressBar::ProgressValue() {
  const float from = DisplayedValue().value_or(0);
  const float total = std::abs(Value() - from);
  const auto direction = Value() > from ? ProgressDirection::Rising : ProgressDirection::Shrinking;
  const auto strategy = direction == ProgressDirection::Rising ? EdgeCaseStrategy::Full : EdgeCaseStrategy::Empty;
  const TweenSequence sequence = TweenSequence::Create(this);
  sequence.OnStart([this, strategy] { _edgeCaseStrategy = strategy; }).OnComplete([this] { Complete(); });
  float at = from;
  // From 0.5 to 2.3 the steps end at 1, 2 and 2.3. With _duration 0.5 they take 0.25, 0.5 and 0.15
  // seconds. With Global and _fullDuration 1, they share that second as 0.5, 1 and 0.3 parts of
  // 1.8.
  for (float remaining = total; remaining > _epsilon;) {
    const float end = StepEnd(at, remaining, direction);
    const float way = std::abs(end - at);
    if (way <= 0) break;  // the step is below float precision
    const bool isGlobal = _timingMode == TimingMode::Global;
    AppendStep(sequence, end, isGlobal ? way / total * _fullDuration : std::min(way, 1.f) * _duration);
    remaining -= way;
    at = end;
  }
  return sequence;
}

void LoopingInertProgressBar::AppendStep(const TweenSequence& sequence, float end, float seconds) {
  // Start and stop are reported for each step, so the bar does not count as moving during a pause.
  sequence.AppendCall([this] { NotifyStarted(); });
  sequence.Append(Tween::To(
                      this, [this] { return DisplayedValue().value_or(0); }, end, seconds,
                      [this](float value) { SetDisplayedValue(value); })
                      .SetEase(Ease::Linear)
                      .OnStep([this] { ProgressUpdateEvent.Invoke({_finishedLoops, DrivenBar().Value()}); }));
  if (IsEdge(end)) {
    sequence.AppendCall([this, edge = static_cast<int>(std::round(end))] { EdgeReachedEvent.Invoke(edge); });
  }
  sequence.AppendCall([this] { NotifyStopped(); });
  if (_timingMode == TimingMode::PerSegment && _onEdgeReachedPauseTime > _epsilon) {
    sequence.AppendInterval(_onEdgeReachedPauseTime);
  }
}

void LoopingInertProgressBar::Complete() {
  // Must precede the write below: a rise that ended at 2 with a full bar then turns into 2 loops
  // and an empty bar, unless 2 is the last loop.
  _edgeCaseStrategy = EdgeCaseStrategy::Empty;
  SetDisplayedValue(Value());
  NotifyStopped();  // in case a step was interrupted
  CompletedEvent.Invoke();
}

}  // namespace Halvik
