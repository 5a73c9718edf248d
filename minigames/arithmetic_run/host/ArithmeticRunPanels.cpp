/*
 * Connects the run with the game's panels. The main panel gathers levels and data, lets the loader
 * bring up the scene and then lets the level runner play. Between levels the runner calls back to
 * show the start panel, whose closing starts the level, and the result panel, whose buttons choose
 * what comes next. Callbacks can arrive late, after a panel was closed or set up again, so they
 * check for that before they act.
 */
#include "minigames/arithmetic_run/host/ArithmeticRunPanels.h"

#include <algorithm>

#include "engine/app/Application.h"
#include "engine/app/Resources.h"
#include "engine/base/Type.h"
#include "engine/space/SpaceWorld.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/panels/IPanelsManager.h"
#include "framework/ui/panels/PlayClock.h"
#include "game/battle/panels/scores/AnimatedCounter.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/shell/contracts/PanelType.h"
#include "game/shell/panels/PanelsManager.h"
#include "minigames/arithmetic_run/controller/Game.h"
#include "minigames/arithmetic_run/controller/InputController.h"
#include "minigames/arithmetic_run/controller/obstacles/BonusBarsController.h"
#include "minigames/arithmetic_run/host/ArithmeticRunAnalyticsModule.h"
#include "minigames/arithmetic_run/host/ArithmeticRunGameLoader.h"
#include "minigames/arithmetic_run/model/StaticRecords.h"

namespace Zemlo::ArithmeticRun {

ENUM(ArithmeticRunPanelType, ArithmeticRunLevelResult, ArithmeticRunLevelStart, ArithmeticRunMain,
     MiniGameRunLevelResult);

TYPE(ArithmeticRunLevels, Component) {
  Field("_levels", &ArithmeticRunLevels::_levels);
}
TYPE(ArithmeticRunMainPanel, GamePanel) {
  Field("_gameLoader", &ArithmeticRunMainPanel::_gameLoader);
  Field("_levelRunner", &ArithmeticRunMainPanel::_levelRunner);
  Field("_dataObject", &ArithmeticRunMainPanel::_dataObject);
  Field("_hasFailed", &ArithmeticRunMainPanel::_hasFailed);
  Handler("GiveUp", &ArithmeticRunMainPanel::GiveUp);
}
TYPE(ArithmeticRunLevelStartPanel, GamePanel) {}
TYPE(ArithmeticRunLevelResultPanel, GamePanel) {
  Field("_result", &ArithmeticRunLevelResultPanel::_result);
  Field("_scoreCounter", &ArithmeticRunLevelResultPanel::_scoreCounter);
  Field("_nextLevelExists", &ArithmeticRunLevelResultPanel::_nextLevelExists);
  Handler("Retry", &ArithmeticRunLevelResultPanel::Retry);
  Handler("Continue", &ArithmeticRunLevelResultPanel::Continue);
  Handler("Finish", &ArithmeticRunLevelResultPanel::Finish);
}

namespace {

void ShowPanel(ArithmeticRunPanelType type, PanelConfigPtr config) {
  // Without a panels manager nothing is shown, and the callbacks in the configuration are not
  // called.
  if (auto* panels = FindService<IPanelsManager>()) panels->ShowPanel(type, std::move(config));
}

// The run goes on for a moment while its closed panel fades out.
bool IsClosed() {
  // Without a manager the run counts as open.
  const PanelsManager* panels = PanelsManager::Instance();
  return panels != nullptr && std::ranges::count(panels->BackStack(), ArithmeticRunPanelType::ArithmeticRunMain) == 0;
}

// Meanwhile the army takes its places.
bool IsWaitingForStart() {
  const PanelsManager* panels = PanelsManager::Instance();
  // Without a manager no start panel can be on top.
  if (panels == nullptr) return false;
  const auto stack = panels->BackStack();
  return !stack.empty() && stack.back() == ArithmeticRunPanelType::ArithmeticRunLevelStart;
}

// The kinds of the data file win over additional ones with the same id.
StaticObstacleList AllObstacles(StaticObstacleList obstacles) {
  const auto* source = FindService<IAdditionalObstacles>();
  if (source == nullptr) return obstacles;
  // With kinds a and b in the data file and b and c added, the result is a, b, c. The check also
  // sees kinds added earlier in this loop, so of two additional ones with the same id the first
  // stays.
  for (const auto& added : source->AdditionalObstacles()) {
    const auto hasId = [&](const auto& obstacle) { return obstacle->Id() == added->Id(); };
    if (std::ranges::none_of(obstacles, hasId)) obstacles.push_back(added);
  }
  return obstacles;
}

// A level is won once the bonus bar is reached, so leaving the bar does not lose it.
bool TryEndBonusBar() {
  const auto* game = FindService<Controller::Game>();
  // True means that the bar has taken the request, and the callers then do nothing else.
  return game != nullptr && game->BonusBars() != nullptr && game->BonusBars()->TryChooseNow();
}

}  // namespace

void ArithmeticRunLevels::OnEnable() {
  Services::Core()->AddSceneService<ArithmeticRunLevels>(this);
}
void ArithmeticRunLevels::OnDisable() {
  // Another instance may have become the service in the meantime, and it must stay registered.
  if (FindService<ArithmeticRunLevels>() == this) Services::Core()->RemoveService<ArithmeticRunLevels>(this);
}

StaticLevelList ArithmeticRunLevels::Levels() const {
  StaticLevelList levels;
  // Keeps the order of _levels, which is the order of play and what FirstLevel counts in.
  for (const std::string& path : _levels) levels.push_back(Resources::Load<StaticLevel>(path));
  return levels;
}

void ArithmeticRunMainPanel::OnSetup(const Config& config, int /*tabIndex*/) {
  StaticLevelList levels = config.Levels;
  const auto* ofScene = FindService<ArithmeticRunLevels>();
  // The levels of the scene are used only if the configuration brings none.
  if (levels.empty() && ofScene != nullptr) levels = ofScene->Levels();
  const auto data = Resources::Load<ArithmeticRunDataObject>(_dataObject);
  if (levels.empty() || data == nullptr) {
    OnFailed(std::make_exception_ptr(std::runtime_error("there is nothing to play")));
    return;
  }
  // Clears the failure of an earlier setup.
  _hasFailed.SetValue(false);
  if (config.ForceFinishLevelEvent != nullptr) {
    config.ForceFinishLevelEvent->Subscribe(this, &ArithmeticRunMainPanel::ForceFinishLevel);
  }
  // Numbers this setup so that late callbacks can tell whether they still matter. If the panel is
  // set up again while setup 1 is loading, _setups becomes 2, and the callbacks that hold 1 do
  // nothing.
  const int setup = ++_setups;
  _gameLoader
      ->LoadGame(levels, AllObstacles(data->_staticData.Obstacles()), data->_staticData.Weapons(),
                 data->_staticData.WeaponsProjectiles(), data->_viewData,
                 config.SendAnalytics ? std::make_shared<ArithmeticRunAnalyticsModule>() : nullptr)
      .Then(this,
            [this, levels, setup] {
              if (setup == _setups) PlayLevels(levels);
            })
      .Catch(this, [this, setup](std::exception_ptr error) {
        if (setup == _setups) OnFailed(std::move(error));
      });
}

void ArithmeticRunMainPanel::Update() {
  const auto* game = FindService<Controller::Game>();
  auto* world = game == nullptr ? nullptr : game->Host().GetComponentInParent<SpaceWorld>();
  // The start panel covers this one, so it needs its own condition to keep the world enabled. With
  // neither condition true the world stands still.
  if (world != nullptr) world->SetEnabled(PlayClock::IsRunning(*this) || IsWaitingForStart());
}

void ArithmeticRunMainPanel::PlayLevels(const StaticLevelList& levels) {
  std::vector<std::string> ids;
  const Config& config = CurrentConfig();
  // FirstLevel is an index from zero: with five levels and a value of 3, the last two are played.
  // A value at or past the end gives an empty list, and Play then resolves at once.
  for (std::size_t i = config.FirstLevel; i < levels.size(); ++i) ids.push_back(levels[i]->Id());
  // Each custom action replaces only its own panel, so one may be set without the other.
  _levelRunner->Setup(std::move(ids),
                      config.CustomOnBeforeLevelStartAction ? config.CustomOnBeforeLevelStartAction
                                                            : ArithmeticRunLevelStartPanel::Show,
                      config.CustomOnLevelFinishedAction ? config.CustomOnLevelFinishedAction : ShowResultPanel);
  // Play can last for many levels, so its callbacks carry the setup number too and end quietly if
  // the panel has been set up again.
  _levelRunner->Play()
      .Then(this,
            [this, setup = _setups] {
              if (setup == _setups) OnAllLevelsFinished();
            })
      .Catch(this, [this, setup = _setups](std::exception_ptr error) {
        if (setup == _setups) OnFailed(std::move(error));
      });
}

void ArithmeticRunMainPanel::OnAllLevelsFinished() {
  // A copy, because the custom action or the new setup may replace the current configuration while
  // it is still in use here.
  const Config config = CurrentConfig();
  if (config.CustomOnAllLevelsFinishedAction) config.CustomOnAllLevelsFinishedAction();
  // A configuration that brings its own levels and does not close the panel ends here, and its
  // custom action has to decide what follows.
  if (config.ClosePanelOnAllLevelsFinished) {
    Close();
  } else if (config.Levels.empty()) {
    OnSetup(config, 0);  // a program that has nothing else to show begins anew
  }
}

void ArithmeticRunMainPanel::OnAndroidBackButton() {
  if (!TryEndBonusBar()) ConfiguredPanel::OnAndroidBackButton();
}

void ArithmeticRunMainPanel::GiveUp() {
  // The bonus bar comes first, since by then the level counts as won and a forced finish would be
  // the wrong end.
  if (TryEndBonusBar()) return;
  const auto* panels = FindService<IPanelsManager>();
  const GamePanelBase* top = panels == nullptr ? nullptr : panels->GetCurrentPanel();
  // Without a manager or a current panel the level is treated as running and is forced to finish.
  if (top == nullptr || top->Type() != ArithmeticRunPanelType::ArithmeticRunLevelStart) {
    ForceFinishLevel();
  } else if (CurrentConfig().ClosePanelOnAllLevelsFinished) {
    Close();  // with the start panel, which does not start the level then
  } else {
    Application::Quit();  // there is nothing else to show
  }
}

void ArithmeticRunMainPanel::OnFailed(std::exception_ptr error) {
  try {
    // The message can be read only by throwing the stored exception again.
    std::rethrow_exception(std::move(error));
  } catch (const std::exception& reason) {
    Services::Log()->Error(std::string("the run cannot be played: ") + reason.what());
  }
  _hasFailed.SetValue(true);
}

void ArithmeticRunLevelStartPanel::Show(std::function<void()> startLevel) {
  // The callback is dropped here, so a run that was closed during preparation does not start its
  // level.
  if (IsClosed()) return;
  auto config = std::make_shared<ArithmeticRunLevelStartPanelConfig>();
  // Closing the start panel is what starts the level.
  config->OnClosed = std::move(startLevel);
  ShowPanel(ArithmeticRunPanelType::ArithmeticRunLevelStart, config);
}

void ArithmeticRunMainPanel::ShowResultPanel(bool nextLevelExists, const LevelResultData& result,
                                             std::function<void(LevelFinishedContextAction)> onContextActionSelected) {
  // Has the signature of the runner's OnLevelFinished, so it can stand in for a custom action. The
  // callback leads back to the runner's Choose.
  auto config = std::make_shared<ArithmeticRunLevelResultPanelConfig>();
  config->OnActionSelected = std::move(onContextActionSelected);
  config->LevelResult = result;
  config->NextLevelExists = nextLevelExists;
  ArithmeticRunLevelResultPanel::Show(ArithmeticRunPanelType::ArithmeticRunLevelResult, std::move(config));
}

void ArithmeticRunLevelResultPanel::Show(ArithmeticRunPanelType type, std::shared_ptr<Config> config) {
  constexpr float Celebration = 1.3f;  // seconds
  auto* runner = FindService<ICoroutineRunner>();
  // Only a victory waits for the celebration. Other results, or a missing runner, show the panel
  // at once unless the run is closed.
  if (runner == nullptr || config->LevelResult.Result != LevelResult::Victory) {
    if (!IsClosed()) ShowPanel(type, std::move(config));
    return;
  }
  // The conditions are checked when the delay is over, not now. The Ref to the game turns false if
  // the scene goes away in those 1.3 seconds, and an ordinary result is then not shown.
  runner->ScheduleWithSeconds(
      [type, config = std::move(config), game = Ref(FindService<Controller::Game>())] {
        // The reward of a stage can be collected only there.
        const bool hasReward = type == ArithmeticRunPanelType::MiniGameRunLevelResult;
        const bool isRunning = game && !IsClosed();
        // A stage result may also appear over the main panel after the run is gone, so its reward
        // is not lost.
        if (isRunning || (hasReward && PanelsManager::IsPanelShowed(PanelType::Main))) ShowPanel(type, config);
      },
      Celebration);
}

void ArithmeticRunLevelStartPanel::OnEnable() {
  ConfiguredPanel::OnEnable();
  // Any press that the input controller reports closes the panel and so starts the level.
  if (auto* input = FindService<InputController>()) input->Pressed.Add(this, &ArithmeticRunLevelStartPanel::Close);
}

void ArithmeticRunLevelStartPanel::OnDisable() {
  // The input controller belongs to the run and may already be gone when the panel is disabled.
  if (auto* input = FindService<InputController>()) input->Pressed.Remove(this, &ArithmeticRunLevelStartPanel::Close);
  ConfiguredPanel::OnDisable();
}

void ArithmeticRunLevelStartPanel::Close() {
  // Copied first, because closing may discard the configuration. The callback runs last, so the
  // level starts with the panel already closed.
  const auto onClosed = CurrentConfig().OnClosed;
  ConfiguredPanel::Close();
  if (onClosed) onClosed();
}

void ArithmeticRunLevelResultPanel::OnSetup(const Config& config, int /*tabIndex*/) {
  _result.SetValue(config.LevelResult.Result);
  // Starts the count from zero and not from the score of an earlier result.
  _scoreCounter->ForceSetScore(0);
  _scoreCounter->SetScore(config.LevelResult.Score);
  _nextLevelExists.SetValue(config.NextLevelExists);
  // Each setup brings a new callback, which allows one more choice.
  _onActionSelected = config.OnActionSelected;
}

void ArithmeticRunLevelResultPanel::Close(LevelFinishedContextAction action) {
  const auto onActionSelected = std::exchange(_onActionSelected, nullptr);  // only the first choice counts
  // The panel closes before the action runs, because the action may lead to another panel, such as
  // the start panel of the next level.
  ConfiguredPanel::Close();
  if (onActionSelected) onActionSelected(action);
}

}  // namespace Zemlo::ArithmeticRun
