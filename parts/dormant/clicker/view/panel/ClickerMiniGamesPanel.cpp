/*
 * Runs a collection of stages through one stage view and hands the caller a single result. Setup
 * waits for the panel's elements to load, then PlayNextStage takes the next stage, subscribes to
 * its end and starts it; a stage that ends without being interrupted leads back there after a
 * pause. The exits share _report, which is emptied before it is called, so the first one to come
 * reports and later ones find nothing. _stages also marks the current game: delayed callbacks
 * compare it with the collection they captured.
 */
#include "parts/dormant/clicker/view/panel/ClickerMiniGamesPanel.h"

#include "framework/core/ICallDelayer.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/base/WhileAlive.h"
#include "parts/dormant/clicker/model/stage/CollectionOfStages.h"
#include "parts/dormant/clicker/view/components/ShowScoreOnEndStage.h"
#include "parts/dormant/clicker/view/panel/StageGame.h"

namespace Parts::ClickerMiniGames {

ENUM(ClickerMiniGamesPanelTypes, ClickerMiniGames);

TYPE(ClickerMiniGamesPanel, Halvik::GamePanel<PartsPanelSettings>) {
  Field("_isLoadedElements", &ClickerMiniGamesPanel::_isLoadedElements);
  Field("_stageController", &ClickerMiniGamesPanel::_stageController);
  Field("_waitAfterEndStageSeconds", &ClickerMiniGamesPanel::_waitAfterEndStageSeconds);
  Field("_showScoreOnEndStage", &ClickerMiniGamesPanel::_showScoreOnEndStage).Optional();
  Handler("StartFirstStage", &ClickerMiniGamesPanel::StartFirstStage);
  Handler("Skip", &ClickerMiniGamesPanel::Skip);
}

void ClickerMiniGamesPanel::OnSetup(const Config& config, int /*tabIndex*/) {
  // The previous collection is still in _stages here, so its current stage must be released before
  // the field is overwritten.
  StopListening();
  _stages = config.CollectionOfStages;
  _report = config.OnFinishAllStages;
  if (_showScoreOnEndStage) _showScoreOnEndStage->Setup(config.EndScore, _stages);
  _isLoadedElements.Load()
      .Then(this,
            [this, stages = _stages] {
              // If the panel was closed or set up again during the load, _stages is null or
              // another collection, and this stale callback starts nothing.
              if (_stages == stages) PlayNextStage();
            })
      .Catch(WhileAlive(this, [this](std::exception_ptr) {
        CloseWith({.GameResult = StageGameEndResult::Interrupted, .Bonuses = {}});
      }));
}

void ClickerMiniGamesPanel::PlayNextStage() {
  // Moving on changes the current stage, so the handler has to come off the old one first.
  StopListening();
  if (!_stages) return;
  const auto stage = _stages->IsLastStage() ? nullptr : _stages->GetNextStageAndMoveToIt();
  if (!stage) {
    CloseWith({.GameResult = StageGameEndResult::Success, .Bonuses = _stages->GetBonuses()});
    return;
  }
  stage->OnEndedEvent().Subscribe(this, &ClickerMiniGamesPanel::OnStageFinished);
  _stageController->Setup(stage, _stages->CurrentStageIndex, _stages->StagesCount());
  _stageController->StartGame();
}

void ClickerMiniGamesPanel::OnStageFinished(IStageGameBase& stage) {
  if (stage.EndGameResult() == StageGameEndResult::Interrupted) {
    if (const auto report = std::exchange(_report, nullptr)) {
      report({.GameResult = StageGameEndResult::Interrupted, .Bonuses = {}});
    }
    return;
  }
  const auto playNext = WhileAlive(this, [this, stages = _stages] {
    if (_stages == stages) PlayNextStage();
  });
  // The pause is cut to whole milliseconds, so 1.5 seconds gives 1500.
  Services::Core()->CallDelayer->TryToDelayCall(static_cast<std::int32_t>(_waitAfterEndStageSeconds * 1000), playNext);
}

void ClickerMiniGamesPanel::Skip() {
  CloseWith({.GameResult = StageGameEndResult::Success, .Bonuses = {0}});
}

// Closes the panel first, because closing it would also close what the caller shows next.
void ClickerMiniGamesPanel::CloseWith(const MiniGamesResult& result) {
  // Taken before the panel closes, since OnDisable would otherwise find the callback and report
  // Interrupted in place of this result.
  const auto report = std::exchange(_report, nullptr);
  StopGame();
  ForceClose();
  if (report) report(result);
}

void ClickerMiniGamesPanel::StopListening() {
  const auto stage = _stages ? _stages->GetCurrentStage() : nullptr;
  if (stage) stage->OnEndedEvent().Unsubscribe(this, &ClickerMiniGamesPanel::OnStageFinished);
}

void ClickerMiniGamesPanel::StopGame() {
  StopListening();
  // Cleared after StopListening, which finds the stage through _stages.
  _stages = nullptr;
  if (_stageController) _stageController->Stop();
}

// Reached without a report if the player goes back or the game restarts.
void ClickerMiniGamesPanel::OnDisable() {
  StopGame();
  if (const auto report = std::exchange(_report, nullptr)) {
    report({.GameResult = StageGameEndResult::Interrupted, .Bonuses = {}});
  }
}

void ClickerMiniGamesPanel::OnDestroy() {
  StopListening();
  ConfiguredPanel::OnDestroy();
}

}  // namespace Parts::ClickerMiniGames
