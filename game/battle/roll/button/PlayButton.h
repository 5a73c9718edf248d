#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>

#include "engine/controls/PointerHandlers.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"
#include "framework/ui/panels/PanelType.h"
#include "game/battle/roll/button/RollCounters.h"
#include "game/flow/Actions.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/battle/BattleEvents.h"
#include "game/flow/utils/TimedCall.h"

namespace Engine {
class Animator;
class Button;
}  // namespace Engine
namespace Halvik {
class GamePanelBase;
class MultiSwitch;
}  // namespace Halvik

namespace Zemlo {

class RollMultiplier;
class ZemloRollButtonAnimator;

// Receives null when a roll is sent, which clears the previous result.
using RollResultEvent = Event<std::shared_ptr<RollResultEventData>>;

// The button that rolls the dice on a line of a battle. Holding it starts the auto mode, which rolls again whenever the
// dice have come to rest, until the player taps the button or a roll is refused. Results with a popup of their own (a
// critical hit, a gift, a new level) pause it until the popup has closed, and it never rolls while the player could not
// stop it.
class PlayButton : public ListeningTo<Component, DiceAnimationFinishedEventData, ShowRollResultEventData>,
                   public IPointerDownHandler,
                   public IPointerUpHandler {
 public:
  void Setup(std::optional<std::int64_t> battleId, std::optional<std::int32_t> lineIndex);
  std::int32_t Multiplier() const;  // at least 1

  // True from a roll until its result, and a popup that follows it, have been shown.
  bool IsRolling() const { return _roll || _resultsToDeliver > 0; }

  bool IsAutoMode() const { return _isAutoMode; }
  void SetAutoMode(bool isAuto);

  // Null only clears the shown result.
  void RiseRollResultEvent(const std::shared_ptr<RollResultEventData>& data);

  void OnPointerDown(Pointer& pointer) override;
  void OnPointerUp(Pointer& pointer) override;
  void OnEvent(DiceAnimationFinishedEventData& finished) override;
  void OnEvent(ShowRollResultEventData& result) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void Update() override;
  void OnApplicationPause(bool isPaused) override;

  virtual Halvik::PanelType CritPanelType() const;
  // Returns false if no roll is possible now.
  virtual bool CanPlay() = 0;
  // Returns true if a roll was sent.
  virtual bool Run() = 0;
  virtual bool IsAutoModeEnabled() const { return true; }
  // True while a tap would roll.
  virtual bool IsReady() const { return CanRun(); }
  // True if the level-up panel follows the result.
  virtual bool IsLevelUp(const BattleMove& move) const { return move.WasLevelUp; }
  // Also keeps a finger that still holds the button from starting it again.
  void EndAutoMode();
  // Runs by itself, as soon as the player could stop it.
  void RunLater(float seconds = 0);

  // For Run: sends a roll with `send`, which returns false if no request was sent. Then starts the dice, and shows the
  // price until the answer arrives. Returns false if the roll has failed already.
  bool StartRoll(const std::function<bool(Answered onAnswered, Done onError)>& send);
  virtual void OnRollAnswered() {}  // also after the player has left
  virtual void OnRollError();

  bool CanRun() const { return !_roll; }
  bool ReceivedBattleMove() const { return !_roll || _roll->Move; }  // since the last roll was sent

  std::optional<std::int64_t> BattleId;
  std::optional<std::int32_t> LineIndex;
  TimedCall WaitingForCooldown;

 private:
  friend struct PlayButtonType;

  Sequence WatchHolding();
  Sequence RunAfter(float seconds);
  Sequence ShowAutoMode();
  Sequence DeliverResult(std::shared_ptr<RollResultEventData> data);
  void EndRoll();
  void ReleaseCounters();

  void PauseForPopup();
  Sequence WatchForPopup();
  void OnPanelClosed(GamePanelBase& panel);
  void Resume();

  RollResultEvent _rollResultEvent;
  RollResultEvent _rollResultInstantEvent;
  Ref<RollMultiplier> _multiplier;
  float _holdDelaySec = 0;  // 0 or less turns holding off
  Ref<MultiSwitch> _autoModeSwitch;
  float _autoRunDelaySec = 0;  // after three equal symbols, the next roll follows at once
  Ref<Button> _button;
  Ref<ZemloRollButtonAnimator> _rollButtonAnimator;
  bool _alwaysResetDicesOnAppPause = false;
  Ref<MultiSwitch> _readySwitch;

  bool _isAutoMode = false;
  bool _isHolding = false;
  bool _wasAutoModeActive = false;  // until a popup paused it
  std::shared_ptr<DiceRoll> _roll;  // until it, and a popup that follows it, have been shown
  int _resultsToDeliver = 0;
  RollCounters _counters;
  SequenceHandle _holding;
  SequenceHandle _nextRun;
  SequenceHandle _watchingForPopup;
};

// Plays the press and the auto mode of the roll button.
class ZemloRollButtonAnimator : public Component {
 public:
  void SetAutoMode(bool isAuto);
  void MoveDown();
  void MoveUp();

 private:
  friend struct ZemloRollButtonAnimatorType;

  Ref<Animator> _buttonAnimator;
  bool _isButtonUp = true;
};

}  // namespace Zemlo
