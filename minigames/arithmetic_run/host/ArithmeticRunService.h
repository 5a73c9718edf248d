#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "minigames/arithmetic_run/host/ArithmeticRunPanels.h"

namespace Zemlo::ArithmeticRun {

// Plays single levels of the run.
class IArithmeticLevelRunner : public ICustomService {
 public:
  virtual void RunLevel(std::shared_ptr<const IStaticLevel> level,
                        ArithmeticRunLevelRunner::OnBeforeLevelStart onBeforeLevelStart,
                        ArithmeticRunLevelRunner::OnLevelFinished onLevelFinished, bool closeGameOnFinished,
                        bool showInstructions) = 0;
};

// Opens the run inside the game. It is a service while it is enabled.
class ArithmeticRunService : public Component, public IArithmeticLevelRunner {
 public:
  // These play a level of the component's own list. Without instructions the level starts as soon as it is ready.
  void RunLevel(std::string_view levelId, bool closeGameOnFinished, bool showInstructions,
                std::function<void()> onFinished = {});
  void RunLevel(int levelIndex, bool closeGameOnFinished, bool showInstructions, std::function<void()> onFinished = {});
  void RunLevel(int levelIndex, ArithmeticRunLevelRunner::OnBeforeLevelStart onBeforeLevelStart,
                ArithmeticRunLevelRunner::OnLevelFinished onLevelFinished, bool closeGameOnFinished,
                bool showInstructions);
  // The given callbacks decide whether instructions are shown.
  void RunLevel(std::shared_ptr<const IStaticLevel> level,
                ArithmeticRunLevelRunner::OnBeforeLevelStart onBeforeLevelStart,
                ArithmeticRunLevelRunner::OnLevelFinished onLevelFinished, bool closeGameOnFinished,
                bool showInstructions) override;
  void RunLevel(std::shared_ptr<ArithmeticRunMainPanelConfig> config);
  // Plays the component's levels one after another, from the first one that has not been won on this device. When all
  // are won, they begin anew.
  void RunLevels();

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct ArithmeticRunServiceType;

  std::shared_ptr<const IStaticLevel> LevelAt(int index) const;  // null if there is none
  void RunOwnLevel(std::shared_ptr<const IStaticLevel> level, bool closeGameOnFinished, bool showInstructions,
                   std::function<void()> onFinished);
  void RunSingleLevel(std::shared_ptr<const IStaticLevel> level, bool closeGameOnFinished,
                      std::shared_ptr<ArithmeticRunMainPanelConfig> config);
  Sequence ShowWhenClosed(std::shared_ptr<ArithmeticRunMainPanelConfig> config);

  std::vector<std::string> _levels;  // paths in content/settings
  std::string _bonusBar;             // the template of the bar at the end of each level; empty: none
  SequenceHandle _reopening;
};

}  // namespace Zemlo::ArithmeticRun
