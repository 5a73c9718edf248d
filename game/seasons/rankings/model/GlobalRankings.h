#pragma once

#include <cstdint>
#include <string>

#include "framework/data/Array.h"
#include "framework/data/Map.h"

namespace Zemlo {

// Whom the global rankings compare. The country of a player may have no ranking of its own; it then shares one with the
// rest of the world, which only changes the title.
enum class RankingRegion { Global, Local, Country, RestOfTheWorld };

enum class GuildsRankingSortingType { Score, Power, FastestGrowing };
enum class PlayersRankingSortingType { Level, LinePoints, CardPoints };

// A guild's place, sent as [id, value, value]. The ladder decides what the values mean.
class GuildsRankingScore : public Bridge {
 public:
  std::int32_t Index = 0;
  std::int64_t Id = 0;
  std::int64_t FirstValue = 0;
  std::int64_t SecondValue = 0;

  void SetIndex(std::int32_t index) { Index = index; }

  std::int64_t Score() const { return FirstValue; }
  std::int64_t WonLines() const { return SecondValue; }
  // In the ladder of the fastest growing guilds.
  std::int64_t LevelGrowth() const { return FirstValue; }
  std::int64_t LevelGrowthPercent() const { return SecondValue; }
};

class GuildsRanking : public Array<GuildsRankingScore> {
 public:
  using Array::Get;
  std::shared_ptr<GuildsRankingScore> GetById(std::int64_t guildId) const;  // null if the guild is not listed
};

class GuildsRankingKinds : public Bridge {
 public:
  std::shared_ptr<GuildsRanking> Global;
  std::shared_ptr<GuildsRanking> Local;
  std::shared_ptr<GuildsRanking> Country;
  std::shared_ptr<GuildsRanking> Power;
  std::shared_ptr<GuildsRanking> FastestGrowing;
};

// The places and values of the player's guild.
class GuildsRankingCurrentStatsData : public Bridge {
 public:
  std::int32_t Global = 0;
  std::int32_t Local = 0;
  std::int32_t Country = 0;
  std::int32_t Power = 0;
  std::int32_t FastestGrowing = 0;
  std::int64_t Score = 0;
  std::int64_t WonLines = 0;
  std::int64_t LvlGrowth = 0;
  std::int64_t LvlGrowthPct = 0;
};

class GuildsRankingCountryData : public Bridge {
 public:
  Primitive<std::string> Zone;
  Primitive<std::string> Country;
  bool IsRestOfWorld = false;
};

class GuildsRankingCurrentStats : public Bridge {
 public:
  std::shared_ptr<GuildsRankingCurrentStatsData> Ranking;
  std::shared_ptr<GuildsRankingCountryData> CountryData;
};

class GuildsRankings : public Bridge {
 public:
  std::shared_ptr<GuildsRankingKinds> Top;
  std::shared_ptr<GuildsRankingCurrentStats> CurrentGuild;

  // The sorting only applies to the global ranking.
  std::shared_ptr<GuildsRanking> GetRanking(RankingRegion type, GuildsRankingSortingType sorting) const;
  std::int32_t GetPlayerPlace(RankingRegion type, GuildsRankingSortingType sorting) const;  // 0 if unknown
  bool IsRestOfWorld() const;
};

// A player's place, sent as [id, score].
class PlayersRankingScore : public Bridge {
 public:
  std::int32_t Index = 0;
  std::int64_t Id = 0;
  std::int64_t Score = 0;

  void SetIndex(std::int32_t index) { Index = index; }
};

// The logged-in player's place, sent as [position, score].
class PlayersRankingMyScore : public Bridge {
 public:
  std::int64_t Position = 0;
  std::int64_t Score = 0;
};

class PlayersRankingData : public Bridge {
 public:
  std::shared_ptr<Array<PlayersRankingScore>> Ladder;
  std::shared_ptr<PlayersRankingMyScore> My;
};

class PlayersRanking : public Bridge {
 public:
  std::string Key;
  std::shared_ptr<PlayersRankingData> Country;
  std::shared_ptr<PlayersRankingData> Global;
  std::shared_ptr<PlayersRankingData> Local;

  void SetKey(std::string key) { Key = std::move(key); }
};

class PlayersRankings : public Map<std::string, PlayersRanking> {
 public:
  static std::string KeyOf(PlayersRankingSortingType sorting);  // e.g. "linepoints"
  std::shared_ptr<PlayersRankingData> GetRanking(RankingRegion type, PlayersRankingSortingType sorting) const;
};

// Access for the views. Both return null until the server has sent the rankings.
struct RankingsDataProvider {
  static std::shared_ptr<GuildsRankings> Guilds();
  static std::shared_ptr<PlayersRankings> Players();
};

}  // namespace Zemlo
