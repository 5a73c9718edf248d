#include "parts/view/counters/CounterWithAnimation.h"

#include "engine/base/Type.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "parts/view/counters/CurrencyAnimator.h"

namespace Parts {

TYPE(CounterWithAnimation, Component) {
  Field("_value", &CounterWithAnimation::_value);
  Field("_animator", &CounterWithAnimation::_animator).Optional();
}

void CounterWithAnimation::SetLabel(TextSetter* label, std::int64_t amount) {
  if (label != nullptr) label->SetText(amount);
}

void CounterWithAnimation::OnEnable() {
  _releasedValue = GetValue();
  UpdateData(_releasedValue, 0);
}

void CounterWithAnimation::OnReleased(std::int64_t difference, std::optional<Vector2> animationStart) {
  if (!IsRunning()) return;  // OnEnable shows the latest value
  _releasedValue = GetValue() - GetDelayedValue();
  if (!animationStart || !_animator) {
    UpdateData(_releasedValue, 1);
    return;
  }
  // Read _releasedValue when the icons land, so that changes released during the flight are not undone.
  const auto count = WhileAlive(this, [this](float seconds) { UpdateData(_releasedValue, seconds); });
  _animator->Animate(*animationStart, count, difference);
}

void CounterWithAnimation::UpdateData(std::int64_t value, float seconds) {
  _counting.Kill();
  if (!_currentValue || seconds <= 0) {
    Write(value);
    return;
  }
  const auto step = [this, start = static_cast<double>(*_currentValue), value](float share) {
    Write(share < 1 ? static_cast<std::int64_t>(start + share * (static_cast<double>(value) - start)) : value);
  };
  _counting = Tween::FromTo(this, 0.f, 1.f, seconds, step).SetEase(Ease::Linear);
}

void CounterWithAnimation::Write(std::int64_t value) {
  _currentValue = value;
  SetLabel(_value.Get(), value);
}

}  // namespace Parts
