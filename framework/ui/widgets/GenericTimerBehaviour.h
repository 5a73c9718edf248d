#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/scene/Component.h"

namespace Engine {
class Label;
}

namespace Halvik {

class MultiSwitch;
class TextSetter;

enum class GenericTimerType {
  Formatted,          // "2d 5h"
  Stopwatch,          // "1:05:09"
  StopwatchWithDays,  // "2d 1:05:09"
};

// A countdown that updates once a second and hides itself when it ends.
class GenericTimerBehaviour : public Component {
 public:
  static constexpr int MAX_SET_FOR_SAME_FRAME = 10;
  using Clock = std::function<std::int64_t()>;  // seconds

  // The action runs once, when the time is up. If the end has already passed, it runs immediately when negative times
  // are allowed, and otherwise never, unless the timer was still counting down to the same end.
  virtual void SetTimer(Clock currentTimestamp, std::int64_t endTimestamp,
                        std::function<void()> timerEndedAction = nullptr);
  void StopAndHideTimer();
  // Stops and hides the timer, then runs the action.
  void OnTimerEnded();

 protected:
  std::int64_t GetSecondsLeft() const;
  virtual void OnTick(std::int64_t /*secondsLeft*/) {}
  virtual std::string GetTimerText(GenericTimerType timerType) const;

  void Awake() override;
  void OnEnable() override;
  void OnDestroy() override;

 private:
  friend struct GenericTimerBehaviourType;

  bool CountSet();
  void StartTicking();
  void StopTicking();
  static Sequence TickEachSecond(Ref<GenericTimerBehaviour> timer, int turn);
  bool Tick();  // returns false when the timer has ended
  void RunEndAction();
  void ShowText();

  Ref<MultiSwitch> _timerLabelMultiSwitch;  // 0: shown, 1: hidden
  Ref<Label> _timerText;
  Ref<TextSetter> _timerTextSetter;
  bool _canBeNegative = false;
  GenericTimerType _timerType = GenericTimerType::Formatted;

  bool _wasSet = false;
  std::int64_t _endTimestamp = 0;
  Clock _currentTimestamp;
  std::function<void()> _timerEndedAction;
  SequenceHandle _ticking;
  int _turn = 0;  // incremented on each start and stop
  std::int32_t _timerSetFrame = -1;
  int _setOnSameFrameCounter = 0;
};

}  // namespace Halvik
