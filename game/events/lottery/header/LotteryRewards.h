#pragma once

#include <cstdint>
#include <vector>

#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/events/lottery/model/StaticLotteryEvents.h"

namespace Halvik {
class Slots;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

// Lists rewards in the game's tooltip, above its own object.
class LotteryRewardsTooltip : public Component {
 public:
  void Setup(Configs rewards) { _rewards = std::move(rewards); }
  void Open();

 private:
  friend struct LotteryRewardsTooltipType;

  Configs _rewards;
};

// What the chests of each stage can contain, one stage at a time.
class LotteryEventPossibleChestRewards : public Component {
 public:
  void Setup(const StaticLotteryEvent& event);
  Configs GetRewards(std::int32_t displayedStageIndex) const;

 private:
  friend struct LotteryEventPossibleChestRewardsType;

  void SetupStage(std::int32_t displayedStageIndex);
  void NextStage();
  void PreviousStage();

  BoolMultiSwitchProperty _previousStageExists;
  BoolMultiSwitchProperty _nextStageExists;
  Ref<TextSetter> _stage;
  Ref<Slots> _rewards;

  std::int32_t _displayedStageIndex = 0;  // from 0
  std::vector<StaticChestExtensions::StageQuantities> _quantities;
  std::vector<std::uint64_t> _itemIds;
  std::uint32_t _eventId = 0;
};

}  // namespace Zemlo
