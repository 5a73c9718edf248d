#pragma once

#include <cstdint>
#include <optional>

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"
#include "framework/core/WeakEvent.h"

namespace Engine {
class Animator;
}
namespace Halvik {
class TextSetter;
}

namespace Zemlo {

// A number that counts to each new value. The first value is shown at once.
class AnimatedCounter : public Component {
 public:
  std::int64_t Score() const { return _targetScore.value_or(0); }
  void SetScore(std::int64_t score);
  // Shows the score without counting.
  void ForceSetScore(std::int64_t score);
  void SetDuration(float seconds) { _duration = seconds; }  // for the next score

  std::optional<std::int64_t> DisplayedScore() const { return _displayedScore; }

  WeakEvent<> AnimationFinishedEvent;
  WeakEvent<> DisplayedScoreUpdatedEvent;  // while it counts, for each number

 protected:
  // Shows the new target.
  virtual void UpdateView();
  void StartCounting();

  void OnDisable() override;

 private:
  friend struct AnimatedCounterType;

  void SetDisplayedScore(std::optional<std::int64_t> score);

  Ref<TextSetter> _scoreView;
  float _duration = 0.5f;
  std::optional<Ease> _animationCurve;  // defaults to ease-in-out
  bool _invalidateOnDisable = false;

  std::optional<std::int64_t> _displayedScore;
  std::optional<std::int64_t> _targetScore;
  Tween _counting;
};

// A team's score. Its animator plays "addScore", whose clip calls OnAnimateScore.
class TeamScore : public AnimatedCounter {
 protected:
  void UpdateView() override;

 private:
  friend struct TeamScoreType;

  void OnAnimateScore() { StartCounting(); }

  Ref<Animator> _fxAnimator;
};

}  // namespace Zemlo
