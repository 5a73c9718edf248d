#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/data/Array.h"
#include "minigames/arithmetic_run/model/StaticData.h"
#include "parts/core/items/IItemConfig.h"

// What the game provides for the stages of the run.
namespace Zemlo::ArithmeticRun {

// The player's progress in the current series of stages. The game defines the wire keys.
class IMiniGamesPlayer : public Bridge {
 public:
  Primitive<std::int32_t> UsedEnergy;      // since the series started
  Primitive<std::int64_t> ResetTimestamp;  // when the series ends
  Primitive<std::int32_t> StagesCompleted;
  std::shared_ptr<Array<std::int32_t>> StaticArithmeticRunRewardIds;  // by stage index
};

class IMiniGamesGameplayModel {
 public:
  virtual ~IMiniGamesGameplayModel() = default;
  virtual std::shared_ptr<IMiniGamesPlayer> MiniGamesPlayer() const = 0;  // null while there is no series
  virtual std::int32_t CurrentMiniGameLevelId() const = 0;                // the level to play next
};

class IMiniGamesGameSettings {
 public:
  virtual ~IMiniGamesGameSettings() = default;
  virtual bool ArithmeticRunsEnabledValue() = 0;
  virtual std::int32_t ArithmeticRunHomeBannerSortingOrder() = 0;  // 0: the banner has a place of its own
  // The used energy that unlocks each stage.
  virtual std::vector<std::int32_t> ArithmeticRunsStagesEnergyList() = 0;
};

// A level of a stage. It can be played if it is also an IStaticLevel.
class IMiniGameData {
 public:
  virtual ~IMiniGameData() = default;
};

class IMiniGamesData {
 public:
  virtual ~IMiniGamesData() = default;
  virtual std::shared_ptr<IMiniGameData> GetGame(std::int32_t id) const = 0;
};

class IMiniGamesRewards {
 public:
  virtual ~IMiniGamesRewards() = default;
  virtual ItemConfigs GetRewards(std::int32_t id) const = 0;
};

class IMiniGamesObstacles {
 public:
  virtual ~IMiniGamesObstacles() = default;
  virtual StaticObstacleList GetObstacles() const = 0;
};

// The accessors return null if the game does not provide the data.
class IMiniGamesStaticModel {
 public:
  virtual ~IMiniGamesStaticModel() = default;
  virtual IMiniGamesGameSettings* Settings() const = 0;
  virtual const IMiniGamesData* Games() const = 0;
  virtual const IMiniGamesRewards* Rewards() const = 0;
  virtual const IMiniGamesObstacles* Obstacles() const = 0;
};

}  // namespace Zemlo::ArithmeticRun
