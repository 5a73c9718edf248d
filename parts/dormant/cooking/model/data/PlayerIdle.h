#pragma once

#include <cstdint>
#include <memory>

#include "framework/data/Array.h"
#include "parts/core/items/IItemConfig.h"
#include "parts/core/rewards/CoreReward.h"

namespace Parts {

// A slot in which a recipe produces dishes while the player is away. The server computes the production.
class PlayerIdleSlot : public Bridge {
 public:
  std::int32_t Index = 0;  // the position in its list
  void SetIndex(std::int32_t index) { Index = index; }

  Primitive<std::int32_t> RewardCount;      // dishes waiting to be collected
  Primitive<std::int64_t> EndTimestamp;     // when the next dish is done
  Primitive<std::int64_t> ExpireTimestamp;  // 0: never
  Primitive<bool> Unlocked;
};

class PlayerIdleSlotWithRecipe : public PlayerIdleSlot {
 public:
  Primitive<std::uint64_t> RecipeId;  // 0: empty
};

class HomeIdleSlots : public Array<PlayerIdleSlotWithRecipe> {};
class BattleIdleSlots : public Array<PlayerIdleSlot> {};  // by line index

class PlayerIdle : public Bridge {
 public:
  std::shared_ptr<HomeIdleSlots> HomeSlots;
  std::shared_ptr<BattleIdleSlots> BattleSlots;
  Primitive<std::int64_t> LastCollectHomeTimestamp;
  Primitive<std::int64_t> LastCollectBattleTimestamp;
  Primitive<std::int64_t> HomeLimit;  // seconds after a collection until the home slots stop producing
};

// What one home slot yielded in the last collection.
class PlayerIdleCollectItem : public Bridge {
 public:
  std::int32_t Index = 0;
  void SetIndex(std::int32_t index) { Index = index; }

  std::int32_t SlotId = 0;     // from 1
  std::uint64_t RecipeId = 0;  // 0: none
  std::int64_t CollectCount = 0;
  std::int64_t Points = 0;
  std::shared_ptr<CoreReward> Rewards;
};

class PlayerIdleCollect : public Bridge {
 public:
  std::shared_ptr<Array<PlayerIdleCollectItem>> HomeCollect;

  std::uint64_t GetHomeTotalPoints() const;
  std::uint64_t GetHomeTotalDishCollected() const;
  ItemConfigs GetHomeDishCollected() const;
  ItemConfigs GetHomeAdditionalRewards() const;
};

// The items that a new cook received.
class StartingRewardsAdded : public CoreReward {};

}  // namespace Parts
