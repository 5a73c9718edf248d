#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "framework/net/ServerAnswer.h"
#include "game/shop/wheel/model/PlayerWheels.h"
#include "parts/core/contracts/RewardContracts.h"
#include "parts/core/contracts/SeasonContracts.h"
#include "parts/core/contracts/StaticContracts.h"

namespace Zemlo {

enum class WheelRollAmount { X1, X10 };

// A slot that gives something else once it has been won.
class ReplacedItem : public Bridge {
 public:
  std::int32_t SlotNumber = 0;  // from 1
  std::uint64_t ItemId = 0;
  std::int64_t Amount = 0;
};

// One slot of a wheel.
struct WheelReward {
  std::int32_t Index = 0;
  std::shared_ptr<IItemConfig> Reward;  // what the slot shows
  bool IsJackpot = false;
  std::int32_t Quality = 0;
  std::shared_ptr<IItemConfig> OriginalReward;
  std::shared_ptr<IItemConfig> ReplacementReward;  // null if the slot always gives the same
};

// A wheel as the screens see it. All members are null if there is no wheel.
struct WheelData {
  std::shared_ptr<Zemlo::PlayerWheel> PlayerWheel;
  std::shared_ptr<ISeasonChest> SeasonChest;
  std::shared_ptr<IStaticChest> StaticChest;

  bool IsValid() const;
  std::int64_t Id() const { return PlayerWheel ? PlayerWheel->Key : 0; }
  std::int64_t EndTimestamp() const { return SeasonChest ? SeasonChest->EndTimestamp.Value() : 0; }
  std::vector<WheelReward> GetRewards() const;

  bool operator==(const WheelData&) const = default;
};

struct WheelMilestoneRewards {
  std::vector<std::int32_t> ClaimedMilestones;  // numbers, from 1
  Configs Rewards;
};

struct WheelResultReward {
  std::int32_t Index = 0;  // of the slot
  bool IsJackpot = false;
  std::int32_t SlotQuality = 0;
  std::shared_ptr<IReward> Reward;
};

// What the server has decided for one or ten spins.
struct WheelResult {
  ServerAnswer Answer;
  std::int32_t SlotsCount = 0;
  std::vector<WheelResultReward> Rewards;
  std::optional<WheelMilestoneRewards> MilestonesReached;
};

}  // namespace Zemlo
