/*
 * Connects one running stage to the components that draw and control it, and advances it by the
 * play clock. Setup hands the stage's cursors to the progress bars, its click calls to the button
 * and the stage itself to the extensions; StartGame must follow it, because it does nothing
 * without a stage. Stop drops just this component's reference, which ends the ticking.
 */
#include "parts/dormant/clicker/view/panel/StageGame.h"

#include "framework/ui/panels/PlayClock.h"
#include "parts/dormant/clicker/view/components/ActionButtonBehaviour.h"
#include "parts/dormant/clicker/view/components/ProgressBarActionBehaviour.h"
#include "parts/dormant/clicker/view/components/ProgressBarBonusBehaviour.h"

namespace Parts::ClickerMiniGames {

TYPE(StageGameExtensionBase, Component) {}
TYPE(StageGame, Component) {
  Field("_stageType", &StageGame::_stageType);
  Field("_progressBarActionBehaviour", &StageGame::_progressBarActionBehaviour);
  Field("_progressBarBonusBehaviour", &StageGame::_progressBarBonusBehaviour);
  Field("_actionButtonBehaviour", &StageGame::_actionButtonBehaviour);
  Field("_extensions", &StageGame::_extensions);
}

void StageGameExtensionBase::Setup(std::shared_ptr<IStageGameBase> stageGame, std::int32_t stageIndex,
                                   std::int32_t stageCount) {
  // Unsubscribe reaches the stage through StageGame(), so it has to run while the old one is still
  // stored.
  Unsubscribe();
  _stageGame = std::move(stageGame);
  _stageIndex = stageIndex;
  _stageCount = stageCount;
  SetupInternal();
}

void StageGameExtensionBase::OnDestroy() {
  Unsubscribe();
  _stageGame = nullptr;
}

void StageGame::Setup(std::shared_ptr<IStageGameBase> stageGame, std::int32_t stageIndex, std::int32_t stageCount) {
  _stageGame = std::move(stageGame);
  const auto stage = _stageGame;
  _stageType = stage->StageType();
  _progressBarActionBehaviour->Setup(&stage->ProgressBarActionCache(),
                                     PositionEvent(stage, &stage->OnActionCursorPositionChange()));
  // A stage without the bonus interface gives null here, and the bonus bar is then set up with
  // nothing to follow.
  auto* withBonus = dynamic_cast<IStageWithBonusBase*>(stage.get());
  _progressBarBonusBehaviour->Setup(
      withBonus == nullptr ? nullptr : PositionEvent(stage, &withBonus->OnBonusCursorPositionChange()));
  // The lambdas capture the shared pointer by value, so the stage lives as long as the button
  // holds them.
  _actionButtonBehaviour->Setup([stage] { return stage->IsInProgress(); }, [stage] { stage->ClickStart(); },
                                [stage] { stage->ClickEnd(); });
  for (const Ref<StageGameExtensionBase>& extension : _extensions) {
    if (extension) extension->Setup(stage, stageIndex, stageCount);
  }
}

void StageGame::StartGame() {
  if (_stageGame) _stageGame->StartGame();
}

void StageGame::Update() {
  // The local copy keeps the stage alive if a handler called during Tick stops this view or sets
  // up another stage.
  if (const auto stage = _stageGame) stage->Tick(PlayClock::DeltaTime(*this));
}

}  // namespace Parts::ClickerMiniGames
