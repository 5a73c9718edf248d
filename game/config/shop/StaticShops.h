/*
 * Holds gem shop products and daily login rewards in two maps, each of which can also hand out its
 * whole content as a list.
 */
#pragma once

#include "framework/staticdata/LazyMap.h"
#include "game/config/rewards/Reward.h"

namespace Zemlo {

class ShopRewards : public Bridge {
 public:
  Primitive<std::int64_t> Energy;
};

// A product sold for gems.
class StaticShopProduct : public Bridge {
 public:
  // The key in the map, which is separate from the optional Id in the product's data.
  std::int64_t Key = 0;
  Primitive<std::uint64_t> AssetId;
  Primitive<std::int64_t> Id;
  Primitive<std::string> Name;
  Primitive<std::int64_t> GemsPrice;
  Primitive<std::string> Description;
  Primitive<bool> IsPromo;
  std::shared_ptr<ShopRewards> Rewards;
  Primitive<std::int64_t> ReplaceId;  // the product that this one replaces

  void SetKey(std::int64_t key) { Key = key; }
};

class StaticShops : public LazyMap<std::int64_t, StaticShopProduct> {
 public:
  using LazyMap::LazyMap;
  // Returns a new vector on each call, so keep the result when looping over it repeatedly.
  std::vector<Held> Value() const { return GetAll(); }
};

class DailyLoginReward : public Bridge {
 public:
  std::int32_t Key = 0;
  std::int32_t No = 0;
  std::uint8_t Day = 0;
  // The type needs its namespace because the field has the same name and would otherwise hide it.
  std::shared_ptr<Zemlo::Reward> Reward;

  void SetKey(std::int32_t key) { Key = key; }
};

class DailyLoginRewards : public LazyMap<std::int32_t, DailyLoginReward> {
 public:
  using LazyMap::LazyMap;
  std::vector<Held> Value() const { return GetAll(); }
};

}  // namespace Zemlo
