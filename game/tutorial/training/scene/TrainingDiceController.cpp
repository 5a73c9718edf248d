#include "game/tutorial/training/scene/TrainingDiceController.h"

#include "game/flow/GameServices.h"

namespace Zemlo {

TYPE(TrainingDiceController, DiceController) {}

void TrainingDiceController::OnEnable() {
  GameServices::Subscribe<SetupDicesRollPauseActionEvent>(this);
  GameServices::Subscribe<SetupDicesRollFinishedActionEvent>(this);
  GameServices::Subscribe<TutorialStoppedEventData>(this);
  DiceController::OnEnable();
}

void TrainingDiceController::OnDisable() {
  GameServices::Unsubscribe<SetupDicesRollPauseActionEvent>(this);
  GameServices::Unsubscribe<SetupDicesRollFinishedActionEvent>(this);
  GameServices::Unsubscribe<TutorialStoppedEventData>(this);
  StopSequence(_waiting);
  ForgetActions();
  DiceController::OnDisable();
}

void TrainingDiceController::OnEvent(SetupDicesRollPauseActionEvent& pause) {
  _pauseAction = pause.PauseAction;
  _blockingFunc = pause.BlockingFunc;
}

// A stopped tutorial cannot release the roll any more.
void TrainingDiceController::ForgetActions() {
  _pauseAction = nullptr;
  _blockingFunc = nullptr;
  _finishAction = nullptr;
}

void TrainingDiceController::OnAllRollAnimationsFinished() {
  if (const auto pause = std::exchange(_pauseAction, nullptr)) pause();
  if (_blockingFunc) {
    _waiting = StartSequence(WaitForTutorial());
  } else {
    DiceController::OnAllRollAnimationsFinished();
  }
}

Sequence TrainingDiceController::WaitForTutorial() {
  while (_blockingFunc && !_blockingFunc()) co_await NextFrame();
  _blockingFunc = nullptr;
  DiceController::OnAllRollAnimationsFinished();
}

void TrainingDiceController::OnAllAnimationsFinished() {
  if (const auto finish = std::exchange(_finishAction, nullptr)) finish();
  DiceController::OnAllAnimationsFinished();
}

}  // namespace Zemlo
