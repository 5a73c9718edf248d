/*
 * Lets a number on screen run from its present value to a new target. SetScore stores the target
 * and calls UpdateView, which shows a first value at once and counts to later ones. TeamScore
 * starts its animator instead, and the clip starts the count. An empty _displayedScore means that
 * nothing has been shown yet.
 */
#include "game/battle/panels/scores/AnimatedCounter.h"

#include "engine/animation/Animator.h"
#include "engine/base/Type.h"
#include "framework/ui/base/TextSetter.h"

namespace Zemlo {

TYPE(AnimatedCounter, Component) {
  Field("_scoreView", &AnimatedCounter::_scoreView).Optional();
  Field("_duration", &AnimatedCounter::_duration);
  Field("_animationCurve", &AnimatedCounter::_animationCurve);
  Field("_invalidateOnDisable", &AnimatedCounter::_invalidateOnDisable);
}
TYPE(TeamScore, AnimatedCounter) {
  Field("_fxAnimator", &TeamScore::_fxAnimator);
  Handler("OnAnimateScore", &TeamScore::OnAnimateScore);
}

void AnimatedCounter::SetScore(std::int64_t score) {
  // An equal score is still shown if the display was cleared by OnDisable.
  if (_targetScore == score && _displayedScore) return;
  _targetScore = score;
  UpdateView();
}

void AnimatedCounter::ForceSetScore(std::int64_t score) {
  // A count still running would overwrite the forced number.
  _counting.Kill();
  _targetScore = score;
  SetDisplayedScore(score);
}

void AnimatedCounter::UpdateView() {
  if (_displayedScore) {
    StartCounting();
    return;
  }
  SetDisplayedScore(_targetScore);
  AnimationFinishedEvent.Raise();
}

void AnimatedCounter::StartCounting() {
  _counting.Kill();
  // Counting starts from the number on screen: if a count from 10 to 20 is at 14 when 30 arrives,
  // it goes on from 14 to 30.
  const auto shown = [this] { return _displayedScore.value_or(0); };
  const auto show = [this](std::int64_t score) {
    // Several frames can yield the same whole number, and the event is raised only when it
    // changes.
    if (_displayedScore == score) return;
    SetDisplayedScore(score);
    DisplayedScoreUpdatedEvent.Raise();
  };
  _counting = Tween::To(this, shown, Score(), _duration, show)
                  .SetEase(_animationCurve ? Easing(*_animationCurve) : Curve::EaseInOut())
                  .OnComplete([this] { AnimationFinishedEvent.Raise(); });
}

void AnimatedCounter::SetDisplayedScore(std::optional<std::int64_t> score) {
  _displayedScore = score;
  if (_scoreView) _scoreView->SetText(score.value_or(0));
}

void AnimatedCounter::OnDisable() {
  if (!_invalidateOnDisable) return;
  _counting.Kill();
  // The text becomes 0, and the next score is shown without counting.
  SetDisplayedScore({});
}

// A disabled animator ignores its triggers.
void TeamScore::UpdateView() {
  if (DisplayedScore() && IsRunning()) {
    // The target is already stored, so the count that the clip starts later runs to the newest
    // score.
    _fxAnimator->SetTrigger("addScore");
  } else {
    AnimatedCounter::UpdateView();
  }
}

}  // namespace Zemlo
