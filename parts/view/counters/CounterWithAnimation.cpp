#include "parts/view/counters/CounterWithAnimation.h"

#include "engine/base/Type.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "parts/view/counters/CurrencyAnimator.h"

namespace Parts {

TYPE(CounterWithAnimation, Component) {
  Field("_value", &CounterWithAnimation::_value);
  Field("_animator", &CounterWithAnimation::_animator);
}

void CounterWithAnimation::SetLabel(TextSetter* label, std::int64_t amount) {
  if (label != nullptr) label->SetText(amount);
}

void CounterWithAnimation::OnReleased(std::int64_t difference, std::optional<Vector2> animationStart) {
  if (!IsRunning()) return;  // shows the latest once it is switched on
  const std::int64_t value = GetValue() - GetDelayedValue();
  if (!animationStart || !_animator) return UpdateData(value, 1);
  const auto count = WhileAlive(this, [this, value](float seconds) { UpdateData(value, seconds); });
  _animator->Animate(*animationStart, count, difference);
}

void CounterWithAnimation::UpdateData(std::int64_t value, float seconds) {
  _counting.Kill();
  if (!_currentValue || seconds <= 0) return Write(value);
  _counting = Tween::FromTo(this, *_currentValue, value, seconds, [this](std::int64_t shown) {
                Write(shown);
              }).SetEase(Ease::Linear);
}

void CounterWithAnimation::Write(std::int64_t value) {
  _currentValue = value;
  SetLabel(_value.Get(), value);
}

}  // namespace Parts
