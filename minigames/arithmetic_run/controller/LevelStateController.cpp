/*
 * Takes a level from its start to a victory or defeat and hands the result to the callback given
 * at the start. Each step checks for a defeat first and then for the finish line. Both ways, and a
 * forced finish, pass through FinishLevel, which raises the state event before it reports.
 */
#include "minigames/arithmetic_run/controller/LevelStateController.h"

#include "engine/base/Type.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/PlayerPositionController.h"
#include "minigames/arithmetic_run/controller/PlayerScoreController.h"

namespace Zemlo::ArithmeticRun {

TYPE(LevelStateController, ArithmeticRunController) {}

void LevelStateController::Init(Controller::Game& game) {
  _game = &game;
  _onFinished = nullptr;
  _gameStateChangedEvent.Raise(*Data()->LevelState());
}

void LevelStateController::StartLevel(IArithmeticRunGame::OnFinished onFinished) {
  if (Data() == nullptr) return;
  // Stored before the event is raised, since a listener may finish the level at once.
  _onFinished = std::move(onFinished);
  if (Data()->LevelState()->TryStartLevel()) {
    if (World() != nullptr) World()->RestartClock();
    _gameStateChangedEvent.Raise(*Data()->LevelState());
  }
  if (Data()->LevelState()->IsFinished()) ReportResult();
}

void LevelStateController::FinishLevel(bool victory) {
  if (Data() == nullptr || !Data()->LevelState()->TryFinishLevel(victory)) return;
  _gameStateChangedEvent.Raise(*Data()->LevelState());
  ReportResult();
}

void LevelStateController::ReportResult() {
  // Emptied before the call, so the result is reported once and the callback can start a level
  // with a new callback.
  const auto onFinished = std::exchange(_onFinished, nullptr);
  if (onFinished) onFinished(Data()->LevelState()->Result());
}

void LevelStateController::StepLevel(float /*seconds*/) {
  if (Data()->LevelState()->IsFinished()) return;
  const PlayerScoreController& score = *_game->PlayerScore();
  // An empty army loses only after the pending score changes are applied.
  if (score.Score() < 1 && score.ScoreChanges().AllChangesApplied()) {
    FinishLevel(false);
    return;
  }
  const float finishLine = static_cast<float>(StaticLevel()->Length()) - StaticLevel()->FinishLineDistanceOffset();
  if (Data()->Player()->LevelPosition().Y >= finishLine) FinishLevel(true);
}

}  // namespace Zemlo::ArithmeticRun
