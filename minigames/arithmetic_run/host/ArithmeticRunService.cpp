/*
 * Turns each request to play the run into an ArithmeticRunMainPanelConfig and opens the main panel
 * with it. Requests for one level, by index, by id or as an object, meet in RunSingleLevel, while
 * RunLevels builds a list of all the component's levels. Both paths end in RunLevel(config), which
 * adds the bonus bars and copes with a main panel that is still on the screen. The start button at
 * the end looks the service up, so it does something only while the service is enabled.
 */
#include "minigames/arithmetic_run/host/ArithmeticRunService.h"

#include <algorithm>

#include "engine/app/Resources.h"
#include "engine/base/Type.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/shell/panels/PanelsManager.h"
#include "minigames/arithmetic_run/host/LevelWithBonusBar.h"
#include "minigames/arithmetic_run/model/StaticRecords.h"

namespace Zemlo::ArithmeticRun {

TYPE(ArithmeticRunService, Component) {
  Field("_levels", &ArithmeticRunService::_levels);
  Field("_bonusBar", &ArithmeticRunService::_bonusBar);
}

void ArithmeticRunService::OnEnable() {
  // Registered under both types, so that it is found by its own class and by the interface.
  // OnDisable has to remove the same two.
  Services::Core()->AddSceneService<ArithmeticRunService>(this);
  Services::Core()->AddSceneService<IArithmeticLevelRunner>(this);
}
void ArithmeticRunService::OnDisable() {
  GameServices::RemoveService<ArithmeticRunService>(this);
  GameServices::RemoveService<IArithmeticLevelRunner>(this);
}

std::shared_ptr<const IStaticLevel> ArithmeticRunService::LevelAt(int index) const {
  // A null result is not reported here. RunSingleLevel logs it, so callers can pass it on
  // unchecked.
  if (index < 0 || index >= std::ssize(_levels)) return nullptr;
  return Resources::Load<StaticLevel>(_levels[static_cast<std::size_t>(index)]);
}

void ArithmeticRunService::RunLevel(std::string_view levelId, bool closeGameOnFinished, bool showInstructions,
                                    std::function<void()> onFinished) {
  std::shared_ptr<const IStaticLevel> level;
  // Loads the levels in their order until an id matches, so of two levels with the same id the
  // first is played. If none matches, level stays null and RunSingleLevel logs the error.
  for (int index = 0; index < std::ssize(_levels) && !level; ++index) {
    if (auto candidate = LevelAt(index); candidate->Id() == levelId) level = std::move(candidate);
  }
  RunOwnLevel(std::move(level), closeGameOnFinished, showInstructions, std::move(onFinished));
}

void ArithmeticRunService::RunLevel(int levelIndex, bool closeGameOnFinished, bool showInstructions,
                                    std::function<void()> onFinished) {
  RunOwnLevel(LevelAt(levelIndex), closeGameOnFinished, showInstructions, std::move(onFinished));
}

void ArithmeticRunService::RunOwnLevel(std::shared_ptr<const IStaticLevel> level, bool closeGameOnFinished,
                                       bool showInstructions, std::function<void()> onFinished) {
  auto config = std::make_shared<ArithmeticRunMainPanelConfig>();
  // The panel opens its instructions when this callback is empty, so it is set only to leave them
  // out: it starts the level at once.
  if (!showInstructions) config->CustomOnBeforeLevelStartAction = [](const auto& startLevel) { startLevel(); };
  config->CustomOnAllLevelsFinishedAction = std::move(onFinished);
  RunSingleLevel(std::move(level), closeGameOnFinished, std::move(config));
}

void ArithmeticRunService::RunLevel(int levelIndex, ArithmeticRunLevelRunner::OnBeforeLevelStart onBeforeLevelStart,
                                    ArithmeticRunLevelRunner::OnLevelFinished onLevelFinished, bool closeGameOnFinished,
                                    bool showInstructions) {
  RunLevel(LevelAt(levelIndex), std::move(onBeforeLevelStart), std::move(onLevelFinished), closeGameOnFinished,
           showInstructions);
}

void ArithmeticRunService::RunLevel(std::shared_ptr<const IStaticLevel> level,
                                    ArithmeticRunLevelRunner::OnBeforeLevelStart onBeforeLevelStart,
                                    ArithmeticRunLevelRunner::OnLevelFinished onLevelFinished, bool closeGameOnFinished,
                                    bool /*showInstructions*/) {
  auto config = std::make_shared<ArithmeticRunMainPanelConfig>();
  config->CustomOnBeforeLevelStartAction = std::move(onBeforeLevelStart);
  config->CustomOnLevelFinishedAction = std::move(onLevelFinished);
  RunSingleLevel(std::move(level), closeGameOnFinished, std::move(config));
}

void ArithmeticRunService::RunSingleLevel(std::shared_ptr<const IStaticLevel> level, bool closeGameOnFinished,
                                          std::shared_ptr<ArithmeticRunMainPanelConfig> config) {
  // Without a level no panel opens and the config is dropped, so none of the caller's callbacks is
  // called.
  if (!level) {
    Services::Log()->Error("the run has no such level");
    return;
  }
  config->Levels = {std::move(level)};
  config->ClosePanelOnAllLevelsFinished = closeGameOnFinished;
  config->SendAnalytics = true;
  RunLevel(std::move(config));
}

void ArithmeticRunService::RunLevel(std::shared_ptr<ArithmeticRunMainPanelConfig> config) {
  // The levels are replaced inside the caller's config. A config passed in a second time would get
  // a second bar in each level, so build a new one for each call.
  if (!_bonusBar.empty()) {
    for (auto& level : config->Levels) level = LevelWithBonusBar::Create(std::move(level), _bonusBar);
  }
  // There are three cases. With no main panel on the screen, a new one is shown. One that still
  // has its config is set up again in place. One that is shown but has no config any more is
  // closing, so the new run has to wait until it is gone.
  GamePanelBase* shown = PanelsManager::GetShowedPanel(ArithmeticRunPanelType::ArithmeticRunMain);
  if (shown == nullptr) {
    PanelsManager::Show(ArithmeticRunPanelType::ArithmeticRunMain, std::move(config));
  } else if (PanelsManager::Instance()->FindConfig(ArithmeticRunPanelType::ArithmeticRunMain) != nullptr) {
    shown->Setup(std::move(config), 0);
  } else {
    // Only the latest request survives: one that still waits for the panel to close is stopped,
    // otherwise both would open a panel.
    StopSequence(_reopening);
    _reopening = StartSequence(ShowWhenClosed(std::move(config)));
  }
}

void ArithmeticRunService::RunLevels() {
  const LocalDataManager* localData = GameServices::LocalData();
  // An empty list has to stop here, because its size is the divisor below.
  if (_levels.empty() || localData == nullptr) return;
  auto config = std::make_shared<ArithmeticRunMainPanelConfig>();
  for (int index = 0; index < std::ssize(_levels); ++index) config->Levels.push_back(LevelAt(index));
  // Starts after the levels already won and wraps around. With 5 levels, a stored 3 starts at
  // index 3, the fourth level, and a stored 5 gives 5 % 5 = 0, the first one again. A negative
  // value counts as 0.
  config->FirstLevel = static_cast<std::size_t>(std::max(localData->WonRunLevels->Get(), 0)) % _levels.size();
  config->ClosePanelOnAllLevelsFinished = true;
  config->SendAnalytics = true;
  // This callback replaces the panel's default, so it has to open the result panel itself. A
  // victory is stored before that, so it is kept whatever the player then chooses; a defeat leaves
  // the stored number as it was.
  config->CustomOnLevelFinishedAction = [](bool nextLevelExists, const LevelResultData& result, auto onActionSelected) {
    const auto* game = FindService<IArithmeticRunGame>();
    if (game != nullptr && result.Result == LevelResult::Victory) {
      GameServices::LocalData()->WonRunLevels->Set(game->CurrentLevelIndex() + 1);
    }
    ArithmeticRunMainPanel::ShowResultPanel(nextLevelExists, result, std::move(onActionSelected));
  };
  RunLevel(std::move(config));
}

// The panel is fading out, and takes the run's scene with it.
Sequence ArithmeticRunService::ShowWhenClosed(std::shared_ptr<ArithmeticRunMainPanelConfig> config) {
  while (PanelsManager::IsPanelShowed(ArithmeticRunPanelType::ArithmeticRunMain)) co_await NextFrame();
  co_await NextFrame();
  PanelsManager::Show(ArithmeticRunPanelType::ArithmeticRunMain, std::move(config));
}

// Put it on a button that opens the run.
class ArithmeticRunStartButton : public Component {
 private:
  // Lets the TYPE block below name the private StartGame.
  friend struct ArithmeticRunStartButtonType;

  void StartGame() {
    // Looked up at each press, since the service comes and goes with its component. Without one
    // the press does nothing.
    auto* service = FindService<ArithmeticRunService>();
    if (service != nullptr) service->RunLevels();
  }
};

TYPE(ArithmeticRunStartButton, Component) {
  Handler("StartGame", &ArithmeticRunStartButton::StartGame);
}

}  // namespace Zemlo::ArithmeticRun
