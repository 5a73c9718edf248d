#pragma once

#include <chrono>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

#include "framework/data/Array.h"

namespace Zemlo {

// Local time in the player's time zone.
using DateTime = std::chrono::local_seconds;
using Day = std::chrono::local_days;

DateTime ToLocalTime(std::int64_t timestamp);

class ScheduledBattle : public Bridge {
 public:
  Primitive<std::int64_t> BattleId;
  Primitive<std::int64_t> GuildId1;
  Primitive<std::int64_t> GuildId2;
  Primitive<std::int64_t> Score1;
  Primitive<std::int64_t> Score2;
  Primitive<std::int64_t> StartTimestamp;

  DateTime GetStartDate() const;
};

// The season's battles, grouped by start day.
class LeaguePreview : public Array<ScheduledBattle> {
 public:
  using Battle = std::shared_ptr<ScheduledBattle>;

  std::vector<Day> GetAllDays();
  Battle GetBattle(std::int64_t battleId);
  std::vector<Battle> GetBattles(DateTime day);  // sorted by start time
  Battle GetMyBattle(DateTime day, std::int64_t myGuildId);
  std::int32_t GetLeagueDay(std::int64_t battleId);  // 1-based; 0 if the battle is unknown

  static bool IsSameDay(std::optional<DateTime> first, std::optional<DateTime> second);
  static std::int32_t GetDaysDifference(DateTime d1, DateTime d2);  // in calendar days

  void Clear() override;

 protected:
  void OnUpdate() override { _isCached = false; }

 private:
  void Preload();

  bool _isCached = false;
  std::map<Day, std::vector<Battle>> _battlesByDay;
  std::unordered_map<std::int64_t, Battle> _battlesById;
};

}  // namespace Zemlo
