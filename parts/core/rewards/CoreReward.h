#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/data/Array.h"
#include "parts/core/contracts/RewardContracts.h"

namespace Parts {

// A reward as described by the server or the static data. The game converts it to item configs for display.
class CoreReward : public Bridge, public IReward {
 public:
  Primitive<std::uint64_t> SkinId;
  Primitive<std::uint64_t> Gems;
  Primitive<std::uint64_t> Energy;
  Primitive<std::uint64_t> Xp;
  Primitive<std::uint64_t> AttackPoints;
  Primitive<float> XpPercent;
  std::shared_ptr<Array<std::uint64_t>> Skins;
  std::shared_ptr<Array<std::int64_t>> SkinsAmount;
  Primitive<std::uint64_t> SeasonPassPoints;
  Primitive<std::string> MountOverlayType;
  Primitive<std::int32_t> MountOverlayDaysDuration;
  Primitive<std::int64_t> SkinAmount;
  Primitive<std::uint64_t> DuplicatePoints;
  std::shared_ptr<Array<std::uint64_t>> Items;
  std::shared_ptr<Array<std::int64_t>> ItemsAmount;
  Primitive<std::uint64_t> SoftCurrency;
  Primitive<std::string> Feature;
  std::shared_ptr<Array<std::string>> Features;

  std::shared_ptr<IItemConfig> GetSingleItem() const override;
  // The result is cached until the reward changes.
  const ItemConfigs& GetAllItems() override;
  std::vector<std::string> GetUnlockedFeatures() const;

  void Clear() override;

  // Converts a reward to item configs. Null until set by the game.
  using GetAllFunction = ItemConfigs (*)(const CoreReward& reward, bool isDuplicate);
  static GetAllFunction GetAllFunc;

 protected:
  void OnUpdate() override { _rewardsCache.clear(); }

 private:
  ItemConfigs _rewardsCache;
};

}  // namespace Parts
