/*
 * Shows a model value and holds back changes that are still delayed. Enabling shows the full model
 * value at once; a release recomputes the value and counts to it, either directly or when the
 * animator reports that collecting has started.
 */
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
  // With 150 in the model and 30 still delayed, the counter may show 120.
  _releasedValue = GetValue() - GetDelayedValue();
  if (!animationStart || !_animator) {
    UpdateData(_releasedValue, 1);
    return;
  }
  // Read _releasedValue when the icons land, so that changes released during the flight are not undone.
  const auto count = WhileAlive(this, [this](float seconds) { UpdateData(_releasedValue, seconds); });
  // A difference of zero or less flies no icons, and the animator starts the count right away.
  _animator->Animate(*animationStart, count, difference);
}

void CounterWithAnimation::UpdateData(std::int64_t value, float seconds) {
  _shown.Set(this, value, seconds, [this](std::int64_t amount) { SetLabel(_value.Get(), amount); });
}

}  // namespace Parts
