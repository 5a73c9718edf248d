#pragma once

#include "minigames/arithmetic_run/controller/ArithmeticRunController.h"
#include "minigames/arithmetic_run/controller/IArithmeticRunGame.h"

namespace Zemlo::ArithmeticRun {

// Starts a level and decides when it is won or lost.
class LevelStateController : public ArithmeticRunController {
 public:
  // Raised for each new level, at its start and at its end.
  IWeakObservable<ILevelStateData>& GameStateChangedEvent() { return _gameStateChangedEvent; }
  const ILevelStateData* LevelStateData() const { return Data() == nullptr ? nullptr : Data()->LevelState().get(); }

  // `onFinished` receives the result once, immediately if the level is already decided.
  void StartLevel(IArithmeticRunGame::OnFinished onFinished);
  void ForceFinish() { FinishLevel(false); }

 protected:
  void Init(Controller::Game& game) override;
  void StepLevel(float seconds) override;
  int StepOrder() const override { return static_cast<int>(RunStepOrder::LevelState); }

 private:
  void FinishLevel(bool victory);
  void ReportResult();

  WeakEvent<ILevelStateData> _gameStateChangedEvent;
  Ref<Controller::Game> _game;
  IArithmeticRunGame::OnFinished _onFinished;
};

}  // namespace Zemlo::ArithmeticRun
