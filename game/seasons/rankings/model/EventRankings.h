#pragma once

#include <string>

#include "framework/data/Array.h"
#include "framework/data/Map.h"
#include "game/seasons/rankings/model/IRanking.h"

namespace Zemlo {

// A place in a ladder, sent as [score, id].
class RankingLadderEntry : public Bridge, public IRankingLadderEntry {
 public:
  std::int32_t Index = 0;
  std::int64_t Score = 0;
  std::int64_t Id = 0;

  void SetIndex(std::int32_t index) { Index = index; }
  std::int64_t GetScore() const override { return Score; }
  std::int64_t GetId() const override { return Id; }
};

class RankingLadder : public Array<RankingLadderEntry> {};

// The ladder in the data of an event. Its entries are players.
class EventRankingEntry : public RankingLadderEntry {};
class EventRanking : public Array<EventRankingEntry> {};

class LadderRank : public Bridge {
 public:
  std::int32_t Rank = 0;
  std::int64_t Score = 0;
};

// A ranking of players has a player rank, one of guilds a guild rank.
class Ranking : public Bridge, public IRanking {
 public:
  std::string Key;
  UniversalRanking::RankingType Type = UniversalRanking::RankingType::Unknown;
  std::shared_ptr<RankingLadder> Ladder;
  std::shared_ptr<LadderRank> PlayerRank;
  std::shared_ptr<LadderRank> GuildRank;

  void SetKey(std::string key) { Key = std::move(key); }

  UniversalRanking::RankingType GetRankingType() const override;
  Entries GetRankingData() const override;
  std::optional<std::int32_t> GetMyRank(std::int64_t myId) const override;
  std::optional<std::int64_t> GetMyScore(std::int64_t myId) const override;

 private:
  const LadderRank* MyRank() const { return PlayerRank ? PlayerRank.get() : GuildRank.get(); }
};

// The global rankings of the events, by name.
class Rankings : public Map<std::string, Ranking> {
 public:
  std::shared_ptr<Ranking> GetRanking(const std::string& key) const { return Get(key); }
};

}  // namespace Zemlo
