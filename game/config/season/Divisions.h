/*
 * Holds per-division settings and battle rewards in two keyed tables. The lookups absorb missing
 * entries, so callers get 0 or null instead of having to check the entry first.
 */
#pragma once

#include "framework/staticdata/LazyMap.h"
#include "game/config/rewards/Reward.h"

namespace Zemlo {

class DivisionSetting : public Bridge {
 public:
  std::int32_t Key = 0;
  std::int32_t DivisionNo = 0;
  std::int32_t Cap = 0;  // maximum player level in this division
  std::uint64_t IconId = 0;

  void SetKey(std::int32_t key) { Key = key; }
};

class DivisionSettings : public LazyMap<std::int32_t, DivisionSetting> {
 public:
  using LazyMap::LazyMap;

  // Searches by the table's key, not by the DivisionNo field. A result of 0 can mean an unknown
  // division.
  std::int32_t GetCap(std::int32_t divisionNo) const {
    const auto& setting = Get(divisionNo);
    return setting ? setting->Cap : 0;
  }
  std::uint64_t GetIconId(std::int32_t divisionNo) const {
    const auto& setting = Get(divisionNo);
    return setting ? setting->IconId : 0;
  }
  std::int32_t GetCount() const { return DataCount(); }
};

class DivisionBattleReward : public Bridge {
 public:
  std::int32_t Key = 0;
  std::int32_t DivisionNo = 0;
  // The type is qualified because the member has the same name.
  std::shared_ptr<Zemlo::Reward> Reward;

  void SetKey(std::int32_t key) { Key = key; }
};

class DivisionBattleRewards : public LazyMap<std::int32_t, DivisionBattleReward> {
 public:
  using LazyMap::LazyMap;

  std::shared_ptr<Reward> GetReward(std::int32_t divisionNo) const {
    const auto& entry = Get(divisionNo);
    // Null means either no entry or an entry without a reward.
    return entry ? entry->Reward : nullptr;
  }
};

}  // namespace Zemlo
