/*
 * Animates a label's trailing dots on a timer. Awake shows the first dot at once, and Update calls
 * Step whenever the delay has passed.
 */
#include "engine/base/Type.h"
#include "engine/frame/Time.h"
#include "engine/ui/graphic/Label.h"

namespace Zemlo {

// Cycles a label through one, two and three full stops.
class DotDotDot : public Component {
  friend struct DotDotDotType;

  static constexpr std::size_t MaxDots = 3;

  void Awake() override { Step(); }
  void Update() override {
    _counter += Time::UnscaledDeltaTime();
    if (_counter < _delaySec) return;
    // Drops any excess time, so a long frame advances by one step only.
    _counter = 0;
    Step();
  }
  void Step() {
    // Runs 1, 2, 3, then 3 % 3 + 1 = 1 again.
    _dots = _dots % MaxDots + 1;
    if (_text) _text->SetText(std::string(_dots, '.'));
  }

  Ref<Label> _text;
  float _delaySec = 0.4f;

  float _counter = 0;
  std::size_t _dots = 0;
};

TYPE(DotDotDot, Component) {
  Field("_text", &DotDotDot::_text);
  Field("_delaySec", &DotDotDot::_delaySec);
}

}  // namespace Zemlo
