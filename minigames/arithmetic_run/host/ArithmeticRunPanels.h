#pragma once

#include <functional>

#include "framework/core/ICustomService.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/shell/panels/GamePanel.h"
#include "minigames/arithmetic_run/host/ArithmeticRunLevelRunner.h"

namespace Zemlo {
class AnimatedCounter;
}

namespace Zemlo::ArithmeticRun {

class ArithmeticRunGameLoader;

enum class ArithmeticRunPanelType : std::int32_t {
  ArithmeticRunLevelResult,
  ArithmeticRunLevelStart,
  ArithmeticRunMain,
  MiniGameRunLevelResult,
};

// The levels of a scene: files in content/settings.
class ArithmeticRunLevels : public Component, public ICustomService {
 public:
  StaticLevelList Levels() const;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct ArithmeticRunLevelsType;
  std::vector<std::string> _levels;
};

struct ArithmeticRunMainPanelConfig : PanelConfig {
  StaticLevelList Levels;      // played in this order; those of the scene's ArithmeticRunLevels if empty
  std::size_t FirstLevel = 0;  // those before it are left out
  bool ClosePanelOnAllLevelsFinished = false;
  ArithmeticRunLevelRunner::OnBeforeLevelStart CustomOnBeforeLevelStartAction;  // by default, the start panel opens
  ArithmeticRunLevelRunner::OnLevelFinished CustomOnLevelFinishedAction;        // by default, the result panel opens
  std::function<void()> CustomOnAllLevelsFinishedAction;
  bool SendAnalytics = false;
  IWeakObservable<>* ForceFinishLevelEvent = nullptr;  // ends the current level as a defeat
};

// Kinds of obstacles that a host adds to those of the run's data file.
class IAdditionalObstacles : public ICustomService {
 public:
  virtual StaticObstacleList AdditionalObstacles() const = 0;
};

// Loads the run's scene and plays levels in it.
class ArithmeticRunMainPanel : public ConfiguredPanel<ArithmeticRunMainPanelConfig> {
 public:
  static void ShowResultPanel(bool nextLevelExists, const LevelResultData& result,
                              std::function<void(LevelFinishedContextAction)> onContextActionSelected);

  void OnAndroidBackButton() override;

 protected:
  void OnSetup(const Config& config, int tabIndex) override;
  void Update() override;

 private:
  friend struct ArithmeticRunMainPanelType;

  void PlayLevels(const StaticLevelList& levels);
  void ForceFinishLevel() { _levelRunner->ForceFinishLevel(); }
  void GiveUp();
  void OnAllLevelsFinished();
  void OnFailed(std::exception_ptr error);

  Ref<ArithmeticRunGameLoader> _gameLoader;
  Ref<ArithmeticRunLevelRunner> _levelRunner;
  std::string _dataObject;  // the path of an ArithmeticRunDataObject in content/settings
  MultiSwitchProperty<bool> _hasFailed;
  int _setups = 0;  // what an earlier one still waits for is ignored
};

struct ArithmeticRunLevelStartPanelConfig : PanelConfig {
  std::function<void()> OnClosed;
};

// Waits until the player touches the lane, so that the same drag steers. However it is closed, the level starts; only
// giving up leaves the run instead.
class ArithmeticRunLevelStartPanel : public ConfiguredPanel<ArithmeticRunLevelStartPanelConfig> {
 public:
  static void Show(std::function<void()> startLevel);
  void Close() override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnSetup(const Config& /*config*/, int /*tabIndex*/) override {}

 private:
  friend struct ArithmeticRunLevelStartPanelType;
};

struct ArithmeticRunLevelResultPanelConfig : PanelConfig {
  std::function<void(LevelFinishedContextAction)> OnActionSelected;
  LevelResultData LevelResult;
  bool NextLevelExists = false;
};

class ArithmeticRunLevelResultPanel : public ConfiguredPanel<ArithmeticRunLevelResultPanelConfig> {
 public:
  // After a victory the army first runs through the finish. If the player leaves the run meanwhile, only
  // the result of a stage opens, over the home screen.
  static void Show(ArithmeticRunPanelType type, std::shared_ptr<Config> config);
  void Close() override { Close(LevelFinishedContextAction::Finish); }

 protected:
  void OnSetup(const Config& config, int tabIndex) override;
  virtual void Close(LevelFinishedContextAction action);

 private:
  friend struct ArithmeticRunLevelResultPanelType;

  void Retry() { Close(LevelFinishedContextAction::Retry); }
  void Continue() { Close(LevelFinishedContextAction::Continue); }
  void Finish() { Close(LevelFinishedContextAction::Finish); }

  MultiSwitchProperty<LevelResult> _result;
  Ref<AnimatedCounter> _scoreCounter;
  MultiSwitchProperty<bool> _nextLevelExists;
  std::function<void(LevelFinishedContextAction)> _onActionSelected;
};

}  // namespace Zemlo::ArithmeticRun
