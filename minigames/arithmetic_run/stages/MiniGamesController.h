#pragma once

#include "framework/core/WeakEvent.h"
#include "game/flow/EventData.h"
#include "game/flow/RefreshedOn.h"
#include "minigames/arithmetic_run/host/ArithmeticRunPanels.h"
#include "minigames/arithmetic_run/stages/MiniGamesContracts.h"
#include "parts/core/controller/PartController.h"

namespace Zemlo::ArithmeticRun {

enum class MiniGameState : std::int32_t { Locked, Unlocked, Finished };

// A series of levels of the run. Each one is unlocked by using energy, and winning it brings a reward.
class MiniGamesController : public ListeningTo<PartController<IMiniGamesGameplayModel, IMiniGamesStaticModel>,
                                               IMiniGamesPlayer, RefreshDataEventData> {
 public:
  WeakEvent<> OnDataUpdated;

  std::int32_t AllStages() const { return static_cast<std::int32_t>(StageThresholds().size()); }
  std::int32_t StagesCompleted() const;
  std::int32_t CompletedStages() const { return StagesCompleted(); }
  std::int32_t UnlockedStages() const;
  bool AllGamesFinished() const { return StagesCompleted() == AllStages(); }
  bool CanPlayAnyGame() const { return !AllGamesFinished() && StagesCompleted() < UnlockedStages(); }
  std::int32_t NextRequiredEnergySpend() const;  // 0 if all stages are unlocked
  bool MiniGamesEnabled() const;
  std::int32_t HomeBannerSortingOrder() const;
  std::int64_t GetEndTimestamp() const;
  MiniGameState GetGameState(std::int32_t stageIndex) const;
  ItemConfigs GetRewards(std::int32_t stageIndex) const;

  // Plays the next stage. Does nothing if it is locked.
  void Play();
  void OnLevelFinished(bool nextLevelExists, const LevelResultData& result,
                       ArithmeticRunLevelRunner::OnContextActionSelected onContextActionSelected);

  void OnEvent(IMiniGamesPlayer& /*player*/) override { OnDataUpdated.Raise(); }
  void OnEvent(RefreshDataEventData&) override;

 protected:
  // Calls `startLevel` when the player is ready.
  virtual void OnBeforeLevelStart(std::function<void()> startLevel) = 0;
  virtual void OnArithmeticRunLevelFinished(ArithmeticRunLevelRunner::OnContextActionSelected onContextActionSelected,
                                            const LevelResultData& result) = 0;

  const IMiniGamesStaticModel* Configuration() const { return Model() == nullptr ? nullptr : StaticModel(); }

 private:
  std::shared_ptr<IMiniGamesPlayer> Player() const;
  IMiniGamesGameSettings* Settings() const;
  std::vector<std::int32_t> StageThresholds() const;
  void PlayCurrentLevel();

  std::function<void()> _afterLogin;  // continues after a victory that could not be reported
};

}  // namespace Zemlo::ArithmeticRun
