/*
 * Shows the earlier amount of stars and the gain beside it. OnEnable works out the gain and resets
 * the texts, so it has to run before the handlers. OnCollectStars then finishes at once, skips the
 * flight or lets the stars fly; the first arrival puts the counter's animator into its collecting
 * state for a while. OnAllAnimationsFinished sets the final gain and tells the listeners.
 */
#include "engine/animation/Animator.h"
#include "engine/scene/Event.h"
#include "engine/scene/SceneObject.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/battle/panels/scores/AnimatedCounter.h"
#include "game/cards/core/logic/CollectiblesLogic.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/Root.h"
#include "game/model/player/Player.h"
#include "parts/view/counters/CurrencyAnimator.h"

namespace Zemlo {

// Adds the stars that an opened chest has brought to those that the player had. Its clips and buttons call the
// handlers.
class CollectiblePointsAnimator : public Component {
 protected:
  void OnEnable() override;

 private:
  friend struct CollectiblePointsAnimatorType;

  static std::int64_t TakePreviousPoints();
  void OnCollectStars();
  void OnFirstStarArrived(float seconds);
  Sequence EndCollecting(float seconds);
  void OnAllAnimationsFinished();
  void SkipAnimation() { _isSkipped = true; }

  Ref<TextSetter> _baseValue;
  Ref<AnimatedCounter> _addedValue;
  Ref<Animator> _counterAnimator;
  Ref<CurrencyAnimator> _starsAnimator;
  Ref<SceneObject> _starsAnimationBeginPosition;
  float _minimumStarsFloatAnimationDuration = 0.1f;
  Event<> _onAnimationFinished;

  std::int64_t _addedAmountOfStars = 0;
  // Read only when collecting starts, so a skip that comes after the stars have taken off changes
  // nothing.
  bool _isSkipped = false;
};

TYPE(CollectiblePointsAnimator, Component) {
  Field("_baseValue", &CollectiblePointsAnimator::_baseValue);
  Field("_addedValue", &CollectiblePointsAnimator::_addedValue);
  Field("_counterAnimator", &CollectiblePointsAnimator::_counterAnimator);
  Field("_starsAnimator", &CollectiblePointsAnimator::_starsAnimator);
  Field("_starsAnimationBeginPosition", &CollectiblePointsAnimator::_starsAnimationBeginPosition);
  Field("_minimumStarsFloatAnimationDuration", &CollectiblePointsAnimator::_minimumStarsFloatAnimationDuration);
  Event("_onAnimationFinished", &CollectiblePointsAnimator::_onAnimationFinished);
  Handler("OnCollectStars", &CollectiblePointsAnimator::OnCollectStars);
  Handler("OnAllAnimationsFinished", &CollectiblePointsAnimator::OnAllAnimationsFinished);
  Handler("SkipAnimation", &CollectiblePointsAnimator::SkipAnimation);
}

// The remembered amount belongs to one opening only.
std::int64_t CollectiblePointsAnimator::TakePreviousPoints() {
  const auto remembered = std::exchange(GameServices::LocalData()->PreviousAmountOfCollectiblePoints, std::nullopt);
  // The optional is tested and not its value, so a remembered 0 is used as it is. Only when
  // nothing was remembered does the amount kept by CollectiblesLogic serve as the base.
  return remembered ? *remembered : FindService<CollectiblesLogic>()->PreviousCollectibleDuplicatesPoints;
}

void CollectiblePointsAnimator::OnEnable() {
  const auto& player = Live().Player;
  const std::int64_t previous = TakePreviousPoints();
  const std::int64_t current = player ? PlayerExtensions::CollectibleDuplicatesPoints(*player) : 0;
  // 120 before and 150 now give 30. The result can be negative, for example when there is no
  // player and the current amount counts as 0; the handlers treat that as no gain.
  _addedAmountOfStars = current - previous;
  // A skip from an earlier showing must not carry over to this one.
  _isSkipped = false;
  _baseValue->SetText(previous);
  _addedValue->ForceSetScore(0);
}

void CollectiblePointsAnimator::OnCollectStars() {
  if (_addedAmountOfStars < 1) {
    // With nothing to fly the end is reached directly, so the listeners still get their event.
    OnAllAnimationsFinished();
  } else if (_isSkipped) {
    OnFirstStarArrived(0);
  } else {
    _starsAnimator->Animate(_starsAnimationBeginPosition->Rect().WorldPosition(),
                            WhileAlive(this, [this](float seconds) { OnFirstStarArrived(seconds); }),
                            _addedAmountOfStars);
  }
}

void CollectiblePointsAnimator::OnFirstStarArrived(float seconds) {
  if (!IsRunning()) return;  // closed while the stars were flying
  _addedValue->ForceSetScore(0);
  _counterAnimator->SetBool("isCollecting", true);
  // The minimum keeps the collecting state visible after a skip: with 0.1 as the minimum, 0
  // seconds become 0.1, while 0.8 stays 0.8.
  StartSequence(EndCollecting(std::max(_minimumStarsFloatAnimationDuration, seconds)));
}

Sequence CollectiblePointsAnimator::EndCollecting(float seconds) {
  co_await RealSeconds(seconds);
  _counterAnimator->SetBool("isCollecting", false);
}

void CollectiblePointsAnimator::OnAllAnimationsFinished() {
  // A negative gain is shown as 0.
  _addedValue->SetScore(std::max<std::int64_t>(_addedAmountOfStars, 0));
  _onAnimationFinished.Invoke();
}

}  // namespace Zemlo
