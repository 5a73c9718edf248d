/*
 * Lets tutorial callbacks hold the dice of a training battle. When the roll animations end, the
 * pause action runs once, and the base class continues either at once or after WaitForTutorial has
 * seen the blocking function return true. The finish action runs once, when all animations are
 * over.
 */
#include "game/tutorial/training/scene/TrainingDiceController.h"

namespace Zemlo {

TYPE(TrainingDiceController, DiceController) {}

void TrainingDiceController::OnDisable() {
  StopSequence(_waiting);
  ForgetActions();
  ListeningWhileEnabled::OnDisable();
}

void TrainingDiceController::OnEvent(SetupDicesRollPauseActionEvent& pause) {
  _pauseAction = pause.PauseAction;
  _blockingFunc = pause.BlockingFunc;
}

// A stopped tutorial cannot release the roll any more.
void TrainingDiceController::ForgetActions() {
  _pauseAction = nullptr;
  // An empty function also ends the loop in WaitForTutorial, so a roll that is being held goes on.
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
