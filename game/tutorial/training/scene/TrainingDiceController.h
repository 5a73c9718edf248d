#pragma once

#include "game/battle/roll/dice/DiceController.h"
#include "game/flow/EventData.h"
#include "game/flow/RefreshedOn.h"

namespace Zemlo {

// The dice of a training battle. A tutorial step can hold a roll before its result is shown.
class TrainingDiceController : public ListeningTo<DiceController, SetupDicesRollPauseActionEvent,
                                                  SetupDicesRollFinishedActionEvent, TutorialStoppedEventData> {
 public:
  using DiceController::OnEvent;
  void OnEvent(SetupDicesRollPauseActionEvent& pause) override;
  void OnEvent(SetupDicesRollFinishedActionEvent& finished) override { _finishAction = finished.Action; }
  void OnEvent(TutorialStoppedEventData&) override { ForgetActions(); }

 protected:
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
