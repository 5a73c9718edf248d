#include "engine/frame/Time.h"
#include "engine/scene/Event.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/battle/roll/button/PlayButton.h"

namespace Zemlo {

// Passes its state on to another switch. A roll that is under way finishes first, and its result stays for a moment.
class SwitchAfterRoll : public MultiSwitch {
 public:
  int State() const override { return _state; }

 protected:
  void ChangeState(int value, MultiSwitchAnimationMode /*animationMode*/) override {
    _state = value;
    PassOn();
  }
  void Update() override {
    _secondsLeft = _playButton->IsRolling() ? SecondsForResult : std::max(0.f, _secondsLeft - Time::DeltaTime());
    if (_state != _passedState) PassOn();
  }
  void OnDisable() override { _secondsLeft = 0; }

 private:
  friend struct SwitchAfterRollType;

  static constexpr float SecondsForResult = 1.5f;

  void PassOn() {
    if (_playButton->IsRolling() || _secondsLeft > 0) return;
    _passedState = _state;
    _switch->SetState(_state);
    _onPassedOn.Invoke();
  }

  Ref<PlayButton> _playButton;
  Ref<MultiSwitch> _switch;
  Event<> _onPassedOn;

  int _state = -1;
  int _passedState = -1;
  float _secondsLeft = 0;
};

TYPE(SwitchAfterRoll, MultiSwitch) {
  Field("_playButton", &SwitchAfterRoll::_playButton);
  Field("_switch", &SwitchAfterRoll::_switch);
  Event("_onPassedOn", &SwitchAfterRoll::_onPassedOn);
}

}  // namespace Zemlo
