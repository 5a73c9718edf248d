#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "minigames/arithmetic_run/controller/IArithmeticRunGame.h"

namespace Zemlo::ArithmeticRun {

// What the player chose after a level.
enum class LevelFinishedContextAction : std::int32_t { Retry, Continue, Finish };

// Plays a list of levels. A lost level is repeated until it is won.
class ArithmeticRunLevelRunner : public Component {
 public:
  using OnBeforeLevelStart = std::function<void(std::function<void()> startLevel)>;
  using OnContextActionSelected = std::function<void(LevelFinishedContextAction)>;
  using OnLevelFinished = std::function<void(bool nextLevelExists, const LevelResultData& result,
                                             OnContextActionSelected onContextActionSelected)>;

  void Setup(std::vector<std::string> levelIds, OnBeforeLevelStart onBeforeLevelStart, OnLevelFinished onLevelFinished);
  // Resolves when all levels are won or the player has had enough. Rejects if a level cannot be played.
  Promise<> Play();
  void ForceFinishLevel();

 private:
  void Continue();
  void PlayLevel(const std::string& levelId);
  void StartLevel();
  void OnFinished(LevelResult result);
  void Choose(LevelFinishedContextAction action);

  std::set<std::string> _finishedLevels;
  std::vector<std::string> _levelIds;
  Promise<> _finishedPlaying;
  std::string _currentLevelId;
  OnBeforeLevelStart _onBeforeLevelStart;
  OnLevelFinished _onLevelFinished;
};

}  // namespace Zemlo::ArithmeticRun
