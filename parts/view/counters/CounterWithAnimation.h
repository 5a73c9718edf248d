#pragma once

#include <cstdint>
#include <optional>

#include "engine/scene/Component.h"
#include "parts/view/counters/CountedNumber.h"

namespace Halvik {
class TextSetter;
}

namespace Parts {

class CurrencyAnimator;

// A player counter that changes only when the matching animation reaches it. Its processor tracks the delayed changes.
class CounterWithAnimation : public Component {
 protected:
  virtual std::int64_t GetValue() const = 0;  // the value in the model
  virtual std::int64_t GetDelayedValue() const = 0;
  virtual void SetLabel(TextSetter* label, std::int64_t amount);

  // Shows a released change. If `animationStart` is set, icons fly from that screen position.
  void OnReleased(std::int64_t difference, std::optional<Vector2> animationStart);

  void OnEnable() override;

 private:
  friend struct CounterWithAnimationType;

  void UpdateData(std::int64_t value, float seconds);

  Ref<TextSetter> _value;
  Ref<CurrencyAnimator> _animator;

  CountedNumber _shown;
  std::int64_t _releasedValue = 0;  // the latest value that may be shown
};

}  // namespace Parts
