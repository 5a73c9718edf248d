#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/data/Array.h"
#include "framework/data/Map.h"

namespace Zemlo {

// An event in the schedule.
class BossEvent : public Bridge {
 public:
  std::int32_t Index = 0;
  std::int32_t Id = 0;  // of its StaticBossEvent
  std::int64_t StartTimestamp = 0;

  void SetIndex(std::int32_t index) { Index = index; }
};

class BossEvents : public Array<BossEvent> {
 public:
  std::vector<std::shared_ptr<BossEvent>> GetFutureEvents(std::int64_t now) const;
};

// The player's attacks in quick succession against one boss.
class BossEventStreak : public Bridge {
 public:
  std::int64_t Key = 0;         // the id of the boss battle
  Primitive<float> Multiplier;  // per cent
  Primitive<std::int64_t> ExpiredTimestamp;

  void SetKey(std::int64_t key) { Key = key; }
};

class BossEventStreaks : public Map<std::int64_t, BossEventStreak> {
 public:
  // Returns null if there is no streak or it has expired.
  std::shared_ptr<BossEventStreak> GetBossEventStreak(std::int64_t battleId, std::int64_t now) const;
};

}  // namespace Zemlo
