#pragma once

#include <cstdint>

#include "framework/ui/panels/ConfiguredPanel.h"
#include "parts/dormant/clicker/model/controller/MiniGamePanelConfig.h"
#include "parts/dormant/clicker/model/stage/IStageGame.h"
#include "parts/view/loading/IsLoadedElements.h"
#include "parts/view/panels/PartsPanelSettings.h"

namespace Parts::ClickerMiniGames {

class ShowScoreOnEndStage;
class StageGame;

enum class ClickerMiniGamesPanelTypes : std::int32_t { ClickerMiniGames };

// Plays the stages of a mini-game one after another, and reports the result once, however the panel ends. After a lost
// stage it stays open until its caller closes it.
//
// Its template must not be full screen and must not update on surface, because each Setup begins a game.
class ClickerMiniGamesPanel : public ConfiguredPanel<MiniGamePanelConfig, Halvik::GamePanel<PartsPanelSettings>> {
 public:
  void StartFirstStage() { PlayNextStage(); }
  void Skip();

 protected:
  void OnSetup(const Config& config, int tabIndex) override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  friend struct ClickerMiniGamesPanelType;

  void PlayNextStage();
  void OnStageFinished(IStageGameBase& stage);
  void StopListening();
  void StopGame();
  void CloseWith(const MiniGamesResult& result);

  IsLoadedElements _isLoadedElements;
  Ref<StageGame> _stageController;
  float _waitAfterEndStageSeconds = 0;
  Ref<ShowScoreOnEndStage> _showScoreOnEndStage;

  std::shared_ptr<ClickerMiniGames::CollectionOfStages> _stages;  // null when no game is played
  MiniGamePanelConfig::FinishCallback _report;                    // null once it has been called
};

}  // namespace Parts::ClickerMiniGames
