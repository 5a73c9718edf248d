/*
 * Converts battle times to the player's local time and answers queries by day or battle id from
 * two indexes. The indexes are built on the first query and reused until an update or Clear resets
 * the flag. Every method that reads them must therefore call Preload first, directly or through
 * another query. Both indexes share the same battle objects as the array.
 */
#include "game/model/league/LeaguePreview.h"

#include "framework/core/time/TimeUtils.h"

namespace Zemlo {

TYPE(ScheduledBattle, Bridge) {
  Member("b", &ScheduledBattle::BattleId);
  Member("g1", &ScheduledBattle::GuildId1);
  Member("g2", &ScheduledBattle::GuildId2);
  Member("r1", &ScheduledBattle::Score1);
  Member("r2", &ScheduledBattle::Score2);
  Member("ts", &ScheduledBattle::StartTimestamp);
}

namespace {

Day DayOf(DateTime moment) {
  // Rounds down rather than towards zero, so moments before 1970 also fall on their own day.
  return std::chrono::floor<std::chrono::days>(moment);
}

}  // namespace

DateTime ToLocalTime(std::int64_t timestamp) {
  using namespace std::chrono;
  const std::tm date = TimeUtils::TimestampToDateTime(timestamp);
  // std::tm counts years from 1900 and months from 0, so tm_year 124, tm_mon 0 and tm_mday 15
  // become 15 January 2024.
  const Day day(year(date.tm_year + 1900) / (date.tm_mon + 1) / date.tm_mday);
  return day + hours(date.tm_hour) + minutes(date.tm_min) + seconds(date.tm_sec);
}

DateTime ScheduledBattle::GetStartDate() const {
  return ToLocalTime(StartTimestamp.Value());
}

void LeaguePreview::Preload() {
  // Sets the flag and tests its old value in one step, so later calls return at once.
  if (std::exchange(_isCached, true)) return;
  _battlesByDay.clear();
  _battlesById.clear();
  for (const Battle& battle : Value()) {
    if (!battle) continue;
    // If an id occurs twice, the last battle wins here, while the day list below keeps both.
    _battlesById[battle->BattleId.Value()] = battle;
    _battlesByDay[DayOf(battle->GetStartDate())].push_back(battle);
  }
  for (auto& [day, battles] : _battlesByDay) {
    std::ranges::stable_sort(battles, {}, [](const Battle& battle) { return battle->StartTimestamp.Value(); });
  }
}

void LeaguePreview::Clear() {
  // The indexes keep their old content until the next query rebuilds them from the emptied array.
  _isCached = false;
  Array::Clear();
}

std::vector<Day> LeaguePreview::GetAllDays() {
  Preload();
  std::vector<Day> days;
  // The map is ordered by day, so the result is ascending and has no duplicates.
  for (const auto& [day, battles] : _battlesByDay) days.push_back(day);
  return days;
}

LeaguePreview::Battle LeaguePreview::GetBattle(std::int64_t battleId) {
  Preload();
  const auto found = _battlesById.find(battleId);
  return found == _battlesById.end() ? nullptr : found->second;
}

std::vector<LeaguePreview::Battle> LeaguePreview::GetBattles(DateTime day) {
  Preload();
  const auto found = _battlesByDay.find(DayOf(day));
  return found == _battlesByDay.end() ? std::vector<Battle>() : found->second;
}

LeaguePreview::Battle LeaguePreview::GetMyBattle(DateTime day, std::int64_t myGuildId) {
  for (const Battle& battle : GetBattles(day)) {
    // The day's battles are sorted by start time, so the guild's earliest battle is returned if it
    // has several.
    if (battle->GuildId1.Value() == myGuildId || battle->GuildId2.Value() == myGuildId) return battle;
  }
  return nullptr;
}

std::int32_t LeaguePreview::GetLeagueDay(std::int64_t battleId) {
  const Battle battle = GetBattle(battleId);
  if (!battle) return 0;
  const auto day = _battlesByDay.find(DayOf(battle->GetStartDate()));
  // Counts only days that have battles. With battles on the 1st, 3rd and 4th, one on the 3rd is on
  // league day 2.
  return static_cast<std::int32_t>(std::distance(_battlesByDay.begin(), day)) + 1;
}

bool LeaguePreview::IsSameDay(std::optional<DateTime> first, std::optional<DateTime> second) {
  // Two missing dates count as the same day; one missing date does not match a present one.
  return first && second ? DayOf(*first) == DayOf(*second) : first == second;
}

std::int32_t LeaguePreview::GetDaysDifference(DateTime d1, DateTime d2) {
  // Positive if d1 is later. From 23:59 to 00:01 the next day the difference is 1, although only
  // two minutes pass.
  return static_cast<std::int32_t>((DayOf(d1) - DayOf(d2)).count());
}

}  // namespace Zemlo
