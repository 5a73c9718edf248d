/*
 * Stores the season histories of players by id. PlayersHistory leads from an id to a
 * PlayerHistory, whose records each tie a set of statistics to a guild, a season and a division.
 * PlayerHistory also caches its records grouped by season, and both hooks that change its contents
 * discard that cache.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "framework/data/Array.h"
#include "framework/data/Map.h"

namespace Zemlo {

// A player's statistics for one season, e.g. [12,3,1,...].
class PlayerHistoryData : public Bridge {
 public:
  std::int32_t WonLines = 0;
  std::int32_t WonBattles = 0;
  std::int32_t SeasonPlace = 0;
  std::int32_t Bosses = 0;
  std::int32_t Tanks = 0;
  bool SeasonPassWon = false;
  std::int32_t GoldRushWon = 0;
  std::int32_t ChestRushWon = 0;
  std::int32_t GlobalTournamentWon = 0;
  std::int32_t LocalTournamentWon = 0;
  std::int32_t NationalTournamentWon = 0;
  std::int32_t ContinentalTournamentWon = 0;
  std::int32_t ChampionsTournamentWon = 0;
  std::int32_t SuperCupTournamentWon = 0;
  std::int32_t RisingStarsTournamentWon = 0;
};

// One record of a history. A season may have several, which is why GetHistoryBySeason() returns
// groups.
class PlayerHistoryStats : public Bridge {
 public:
  Primitive<std::int64_t> GuildId;
  Primitive<std::int32_t> Season;
  Primitive<std::int32_t> Division;
  std::shared_ptr<PlayerHistoryData> Data;
};

class PlayerHistory : public Array<PlayerHistoryStats> {
 public:
  using Season = std::vector<std::shared_ptr<PlayerHistoryStats>>;

  std::int64_t Id = 0;
  // The history is an array of records with no id of its own, so the id comes from the key.
  void SetKey(std::int64_t key) { Id = key; }

  // Returns the latest season first.
  const std::vector<Season>& GetHistoryBySeason();

  void Clear() override {
    _bySeason.reset();
    Array::Clear();
  }

 protected:
  // Dropping the grouping also ends the life of the vector that GetHistoryBySeason() returned by
  // reference, so fetch it again after each update or clear.
  void OnUpdate() override { _bySeason.reset(); }

 private:
  // Unset means not grouped yet; an empty vector means grouped with no records.
  std::optional<std::vector<Season>> _bySeason;
};

class PlayersHistory : public Map<std::int64_t, PlayerHistory> {
 public:
  std::shared_ptr<PlayerHistory> GetPlayerHistory(std::int64_t id) const { return Get(id); }
};

}  // namespace Zemlo
