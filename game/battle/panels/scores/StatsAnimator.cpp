/*
 * Flies an amount of points across the screen and calls back once they arrive. StatsAnimator hands
 * the whole job to a currency animator when one is set; otherwise it gives both ends of the path
 * to PositionAnimationHelper and triggers a clip. The clip drives _lerp, LateUpdate turns it into
 * a position, and the handler OnFinished then releases the stored callback.
 */
#include "game/battle/panels/scores/StatsAnimator.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/base/TextSetter.h"
#include "game/shell/utils/TextSetterExtensions.h"
#include "parts/view/counters/CurrencyAnimator.h"

namespace Zemlo {

TYPE(StatsAnimatorBase, Collectable) {}

// Moves an element between two points of the screen. A clip animates `_lerp` from 0 to 1.
class PositionAnimationHelper : public Component {
 public:
  void Setup(Vector2 startPosition, Vector2 endPosition) {
    _startPosition = startPosition;
    _endPosition = endPosition;
    // The element has to leave the end of the previous flight at once, before the clip first
    // writes _lerp.
    _lerp = 0;
    Place();
  }

 protected:
  void LateUpdate() override { Place(); }

 private:
  friend struct PositionAnimationHelperType;

  void Place() {
    // A _lerp outside 0 to 1 stays at the nearer end. From (0, 0) to (100, 40), 0.25 gives (25,
    // 10) and 1.2 gives (100, 40).
    const float share = std::clamp(_lerp, 0.f, 1.f);
    _rectTransform->Rect().SetWorldPosition(_startPosition + (_endPosition - _startPosition) * share);
  }

  float _lerp = 0;
  Ref<SceneObject> _rectTransform;
  Vector2 _startPosition;
  Vector2 _endPosition;
};

TYPE(PositionAnimationHelper, Component) {
  Field("_lerp", &PositionAnimationHelper::_lerp);
  Field("_rectTransform", &PositionAnimationHelper::_rectTransform);
}

// The clip "show" calls OnFinished at its end. With a currency animator, icons fly instead.
class StatsAnimator : public StatsAnimatorBase {
 public:
  void Animate(Vector2 startScreenPosition, std::function<void()> onFinishOnce, std::int64_t amount) override {
    if (_currencyAnimator) {
      // The callback does not enter _onFinishOnce here, so OnFinished and OnDisable leave it
      // alone.
      _currencyAnimator->Animate(startScreenPosition, [onFinishOnce](float) { onFinishOnce(); }, amount);
      return;
    }
    OnFinished();  // of the points that are still on their way
    if (!_destination) {
      Services::Log()->Warning("cannot get rect transforms data");
      // Without a destination nothing will fly, so the caller is told at once.
      onFinishOnce();
      return;
    }
    _onFinishOnce = std::move(onFinishOnce);
    SafeSetText(_amount, amount);
    _positionAnimationHelper->Setup(startScreenPosition, _destination->Rect().WorldPosition());
    _animator->SetTrigger("show");
  }

 protected:
  // The screen shows the current scores when it returns.
  void OnDisable() override { _onFinishOnce = nullptr; }

 private:
  friend struct StatsAnimatorType;

  void OnFinished() {
    // The member is emptied before the call, so a callback that starts the next flight can store
    // its own, and a second call from the clip does nothing.
    if (const auto onFinish = std::exchange(_onFinishOnce, nullptr)) onFinish();
  }

  Ref<SceneObject> _destination;
  Ref<Animator> _animator;
  Ref<PositionAnimationHelper> _positionAnimationHelper;
  Ref<CurrencyAnimator> _currencyAnimator;
  Ref<TextSetter> _amount;
  std::function<void()> _onFinishOnce;
};

TYPE(StatsAnimator, StatsAnimatorBase) {
  Field("_destination", &StatsAnimator::_destination).Unless("_currencyAnimator");
  Field("_animator", &StatsAnimator::_animator).Unless("_currencyAnimator");
  Field("_positionAnimationHelper", &StatsAnimator::_positionAnimationHelper).Unless("_currencyAnimator");
  Field("_currencyAnimator", &StatsAnimator::_currencyAnimator).Optional();
  Field("_amount", &StatsAnimator::_amount).Optional();
  Handler("OnFinished", &StatsAnimator::OnFinished);
}

}  // namespace Zemlo
