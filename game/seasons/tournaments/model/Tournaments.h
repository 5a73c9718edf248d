#pragma once

#include <functional>

#include "framework/data/MapFromArray.h"
#include "game/model/battle/ICompetition.h"
#include "game/model/league/Season.h"
#include "game/seasons/rankings/model/IRanking.h"
#include "game/seasons/tournaments/model/ScheduledTournamentBattles.h"

namespace Zemlo {

class Battle;
class StaticTournament;
class StaticTournaments;
class StaticTournamentRewards;

// A tournament that runs now or soon. Timestamps are in Unix seconds.
class Tournament : public Bridge, public ICompetition {
 public:
  std::int32_t Index = 0;
  std::int64_t StaticId = 0;
  std::int64_t StartTimestamp = 0;
  std::int64_t EndTimestamp = 0;
  std::int64_t EndPreviewTimestamp = 0;  // until then it is shown
  Primitive<std::int64_t> GroupPhaseEndTimestamp;
  Primitive<std::string> Name;
  Primitive<std::string> Host;  // a country code

  void SetIndex(std::int32_t index) { Index = index; }

  std::int64_t Id() const override { return StaticId; }
  std::int64_t StartTs() const override { return StartTimestamp; }
  std::int64_t EndTs() const override { return EndTimestamp; }
  bool Qualified() const override;
};

class Tournaments : public Array<Tournament> {
 public:
  static constexpr std::int64_t DAY_IN_SECONDS = 86400;
  using Held = std::shared_ptr<Tournament>;

  // Return null if there is no such tournament.
  Held GetById(std::int64_t tournamentId) const;
  Held GetActive(std::int64_t now, const std::function<bool(const Tournament&)>& qualifiedFunc = {}) const;
  std::vector<Held> GetFutureTournamentsForHome(std::int64_t now) const;  // those that begin within two days
};

// The calendars, by the static id of the tournament.
class TournamentBattles : public Map<std::int64_t, ScheduledTournamentBattles> {
 public:
  std::shared_ptr<ScheduledTournamentBattles> GetCalendarBattles(std::int64_t id) const { return Get(id); }
};

class ITournamentHeroTrophy : public IHeroTrophy {
 public:
  virtual std::shared_ptr<Zemlo::StaticTournament> StaticTournament() const = 0;  // may be null
};

// A finished tournament of a player, with its trophy. Who has none for the place is shown the winner's as missing.
class PlayerTournamentHistory : public Bridge, public ITournamentHeroTrophy {
 public:
  std::int32_t Index = 0;
  std::int64_t TournamentId = 0;
  std::int32_t PlaceNo = 0;
  std::int64_t GuildId = 0;
  std::int32_t Season = 0;

  void SetIndex(std::int32_t index) { Index = index; }

  std::shared_ptr<Zemlo::StaticTournament> StaticTournament() const override;
  std::string Name() const override;
  std::int32_t Place() const override { return PlaceNo; }
  std::int32_t SeasonNo() const override { return Season; }
  std::shared_ptr<Zemlo::StaticTrophy> StaticTrophy() const override;
  bool Owned() const override { return TrophyFor(PlaceNo) != nullptr; }

 private:
  std::shared_ptr<Zemlo::StaticTrophy> TrophyFor(std::int32_t place) const;
};

class PlayerTournamentsHistory : public Array<PlayerTournamentHistory> {
 public:
  using Trophy = std::shared_ptr<ITournamentHeroTrophy>;

  std::vector<Trophy> Trophies() const { return {Value().begin(), Value().end()}; }
};

class PlayersTournamentsHistory : public Map<std::int64_t, PlayerTournamentsHistory> {};

// A guild in the group phase.
class TournamentGroupPhaseTableEntry : public Bridge, public IRankingLadderEntry {
 public:
  Primitive<std::int64_t> GuildId;
  Primitive<std::uint16_t> Score;
  Primitive<std::uint16_t> BattlePointsScored;
  Primitive<std::uint16_t> BattlePointsLost;
  Primitive<std::uint16_t> BattlesFinished;

  std::int64_t GetScore() const override { return Score.Value(); }
  std::int64_t GetId() const override { return GuildId.Value(); }
};

// By the id of the guild, best first.
class TournamentGroupPhaseTable : public MapFromArray<std::int64_t, TournamentGroupPhaseTableEntry>, public IRanking {
 public:
  std::int64_t Key = 0;  // the static id of the tournament
  void SetKey(std::int64_t key) { Key = key; }

  UniversalRanking::RankingType GetRankingType() const override { return UniversalRanking::RankingType::Guilds; }
  Entries GetRankingData() const override;
  std::optional<std::int32_t> GetMyRank(std::int64_t myId) const override;  // 0 if the guild is not listed
  std::optional<std::int64_t> GetMyScore(std::int64_t myId) const override;

 protected:
  std::int64_t GetKey(const TournamentGroupPhaseTableEntry& entry) const override { return entry.GetId(); }
  bool UpdateInternal(Bridge& other, bool keepDeleted) override;
};

class TournamentGroupPhaseTables : public Map<std::int64_t, TournamentGroupPhaseTable> {};

// Access to the live and static data of tournaments. All return null if there is none.
struct TournamentsDataProvider {
  static std::shared_ptr<Zemlo::Tournaments> Tournaments();
  static std::shared_ptr<ScheduledTournamentBattles> Calendar(std::int64_t tournamentId);
  // The entry of a battle in its tournament's calendar. `battle` may be null.
  static std::shared_ptr<ScheduledTournamentBattle> ScheduledBattle(const Battle* battle);
  static std::shared_ptr<PlayerTournamentsHistory> HistoryOf(std::int64_t playerId);
  static std::shared_ptr<TournamentGroupPhaseTable> GroupPhaseTable(std::int64_t tournamentId);
  static std::shared_ptr<Zemlo::StaticTournament> StaticTournament(std::int64_t tournamentId);
  static const Zemlo::StaticTournamentRewards& StaticTournamentRewards();
};

}  // namespace Zemlo
