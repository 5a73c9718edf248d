#pragma once

#include <cstdint>
#include <optional>

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace Halvik {
class TextSetter;
}

namespace Parts {

class CurrencyAnimator;

// A number of the player's that moves when the animation which explains the change has reached it, and not before.
// What is held back is known to its processor.
class CounterWithAnimation : public Component {
 protected:
  virtual std::int64_t GetValue() const = 0;  // as the game's data has it
  virtual std::int64_t GetDelayedValue() const = 0;
  virtual void SetLabel(TextSetter* label, std::int64_t amount);

  // Something may show by now; with a place on the screen, it flies from there.
  void OnReleased(std::int64_t difference, std::optional<Vector2> animationStart);

  void OnEnable() override;

 private:
  friend struct CounterWithAnimationType;

  void UpdateData(std::int64_t value, float seconds);
  void Write(std::int64_t value);

  Ref<TextSetter> _value;
  Ref<CurrencyAnimator> _animator;

  std::optional<std::int64_t> _currentValue;  // none before the first
  std::int64_t _releasedValue = 0;            // the latest that may show
  Tween _counting;
};

}  // namespace Parts
