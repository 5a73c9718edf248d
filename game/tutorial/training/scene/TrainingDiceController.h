#pragma once

#include "game/battle/roll/dice/DiceController.h"
#include "game/flow/EventData.h"

namespace Zemlo {

// The dice of a training battle. A tutorial step can hold a roll before its result is shown.
class TrainingDiceController : public DiceController,
                               public IEventListener<SetupDicesRollPauseActionEvent>,
                               public IEventListener<SetupDicesRollFinishedActionEvent>,
                               public IEventListener<TutorialStoppedEventData> {
 public:
  using DiceController::OnEvent;
  void OnEvent(SetupDicesRollPauseActionEvent& pause) override;
  void OnEvent(SetupDicesRollFinishedActionEvent& finished) override { _finishAction = finished.Action; }
  void OnEvent(TutorialStoppedEventData&) override { ForgetActions(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnAllRollAnimationsFinished() override;
  void OnAllAnimationsFinished() override;

 private:
  void ForgetActions();
  Sequence WaitForTutorial();

  std::function<void()> _pauseAction;
  std::function<bool()> _blockingFunc;  // returns true when the roll may go on
  std::function<void()> _finishAction;
  SequenceHandle _waiting;
};

}  // namespace Zemlo
