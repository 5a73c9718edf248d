#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/controls/PointerHandlers.h"
#include "framework/core/IEventListener.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "parts/core/controller/Events.h"
#include "parts/dormant/homeroll/HomeRollEvents.h"

namespace Engine {
class Button;
class Dropdown;
}  // namespace Engine

namespace Parts {

class HomeRollController;
class RollButtonAnimator;

// Starts the home rolls, one at a time. Holding it starts the auto mode, which rolls again whenever the pots have
// finished and the reward has been presented, but never under another panel. A tap, a lack of energy, a failed roll or
// leaving the game ends it.
class HomeRollButton : public Component,
                       public IPointerDownHandler,
                       public IPointerUpHandler,
                       public IEventListener<HomeRollRewardPresented>,
                       public IEventListener<DicesRollAnimationFinishedEvent> {
 public:
  bool IsAutoMode() const { return _isAutoMode; }

  void OnPointerDown(Pointer& pointer) override;
  void OnPointerUp(Pointer& pointer) override;
  void OnEvent(HomeRollRewardPresented&) override;
  void OnEvent(DicesRollAnimationFinishedEvent&) override;

 protected:
  void Awake() override;
  void Start() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnApplicationPause(bool isPaused) override;

 private:
  friend struct HomeRollButtonType;

  void SetAutoMode(bool isAuto);
  Sequence ShowMode();
  void ShowReady();
  Sequence WatchHolding();
  void ScheduleAutoModeCheck();
  void RunNextAutoRoll(float delay);
  Sequence RunAutoRollAfter(float seconds);

  bool CanPlay(HomeRollController& controller);
  void Run();
  std::string ForcedMove() const;
  void OnRollResult(std::shared_ptr<const HomeMove>& move);
  void OnRollError();

  float _holdDelaySec = 0;  // 0 turns the auto mode off
  Ref<MultiSwitch> _autoModeSwitch;
  float _autoRunDelaySec = 0;
  Ref<MultiSwitch> _readySwitch;
  Ref<Button> _button;
  Ref<Dropdown> _forcedMove;  // development builds only: the result of the next roll
  Ref<RollButtonAnimator> _rollButtonAnimator;

  bool _isAutoMode = false;
  bool _isHolding = false;
  SequenceHandle _delayRunRoutine;
  SequenceHandle _autoModeRoutine;
  SequenceHandle _rollCooldownRoutine;
  bool _rewardPresented = true;         // of the last roll
  bool _animationFinished = true;       // of the last roll
  std::int64_t _nextRollTimestamp = 0;  // milliseconds
};

}  // namespace Parts
