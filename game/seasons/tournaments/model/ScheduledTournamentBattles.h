#pragma once

#include <optional>

#include "framework/data/Array.h"
#include "framework/data/updates/ITimedEvent.h"
#include "game/model/battle/Team.h"

namespace Zemlo {

enum class TournamentBattleType { None, Normal, ThirdPlace, FirstPlace };

// A battle in the calendar of a tournament. Its phase follows from the time alone. Timestamps are in Unix seconds.
class ScheduledTournamentBattle : public Bridge, public ITimedEvent {
 public:
  using GuildId = std::optional<std::int64_t>;  // no value: the player has no guild

  std::int32_t Index = 0;
  Primitive<std::int32_t> Stage;  // 0: the group phase
  Primitive<TournamentBattleType> Type;
  Primitive<std::int64_t> BattleId;
  Primitive<std::int64_t> Guild1Id, Guild2Id;
  Primitive<std::int64_t> Score1, Score2;
  Primitive<std::int64_t> StartTimestamp;
  Primitive<std::int64_t> EndTimestamp;
  Primitive<std::int32_t> GroupNo;  // from 1
  Primitive<std::int32_t> StageRound;
  std::shared_ptr<Array<std::int64_t>> FightersTeam1, FightersTeam2;  // player ids
  Primitive<std::string> Team1CountryCode, Team2CountryCode;          // continental tournaments only
  Primitive<std::int64_t> ChatKeyTeam1, ChatKeyTeam2;                 // of the teams' national chats

  void SetIndex(std::int32_t index) { Index = index; }

  // In its last second a battle is both live and finished.
  bool IsLive(std::int64_t now) const;
  bool IsFinished(std::int64_t now) const;
  bool IsPlayerParticipant(std::int64_t playerId) const { return IsInTeam1(playerId) || IsInTeam2(playerId); }
  bool IsGuildParticipant(std::int64_t guildId) const;
  bool IsInTeam1(std::int64_t playerId) const { return Contains(FightersTeam1, playerId); }
  bool IsInTeam2(std::int64_t playerId) const { return Contains(FightersTeam2, playerId); }
  std::vector<std::int64_t> GetUpdateTimestamps() const override {
    return {StartTimestamp.Value(), EndTimestamp.Value()};
  }

  // The player's guild is the first one, unless the server decides who stands on which side. Countries keep their
  // sides.
  std::int64_t GetGuild1(GuildId myGuildId) const { return (IsSwapped(myGuildId) ? Guild2Id : Guild1Id).Value(); }
  std::int64_t GetGuild2(GuildId myGuildId) const { return (IsSwapped(myGuildId) ? Guild1Id : Guild2Id).Value(); }
  std::int64_t GetGuild1Score(GuildId myGuildId) const { return (IsSwapped(myGuildId) ? Score2 : Score1).Value(); }
  std::int64_t GetGuild2Score(GuildId myGuildId) const { return (IsSwapped(myGuildId) ? Score1 : Score2).Value(); }

  BattleTeams GetTeams() const;
  std::shared_ptr<const GuildBannerConfig> GetTeam1Banner() const { return GetTeams().Left.Banner; }
  std::shared_ptr<const GuildBannerConfig> GetTeam2Banner() const { return GetTeams().Right.Banner; }
  std::string GetTeam1Name() const { return GetTeams().Left.Name; }
  std::string GetTeam2Name() const { return GetTeams().Right.Name; }
  const std::string& GetTeam1CountryCode() const { return Team1CountryCode.Value(); }
  const std::string& GetTeam2CountryCode() const { return Team2CountryCode.Value(); }
  // The country for which one of the fighters plays. It may differ from the one in the fighter's profile.
  const std::string& GetCountryPlayedFor(std::int64_t playerId) const {
    return (IsInTeam1(playerId) ? Team1CountryCode : Team2CountryCode).Value();
  }

 private:
  static bool Contains(const std::shared_ptr<Array<std::int64_t>>& fighters, std::int64_t playerId);
  bool AreCountries() const { return Team1CountryCode.IsSent() || Team2CountryCode.IsSent(); }
  bool IsSwapped(GuildId myGuildId) const;
};

// The guild of the logged-in player.
ScheduledTournamentBattle::GuildId MyGuildIdIfSent();

// The calendar of a tournament, in the server's order.
class ScheduledTournamentBattles : public Array<ScheduledTournamentBattle>, public ITimedEventsProvider {
 public:
  using Battle = std::shared_ptr<ScheduledTournamentBattle>;
  using Battles = std::vector<Battle>;

  std::int64_t Key = 0;  // the static id of the tournament
  void SetKey(std::int64_t key) { Key = key; }

  Battle GetByBattleId(std::int64_t id) const;
  Battles GetByStage(std::int32_t stage, std::optional<std::int32_t> group = {}) const;
  Battles GetByGroup(std::int32_t group) const;
  const std::vector<std::int32_t>& GetGroups() const { return _groups; }  // ascending
  std::optional<std::int32_t> GetGroupForGuild(std::int64_t guildId) const;
  std::vector<std::int32_t> GetGroupsWithLiveBattles(std::int64_t now) const;
  std::optional<std::int64_t> GetRandomLiveBattle(std::int64_t now) const;  // always the first one
  Battle GetAnyBattleWithPlayerAsParticipant(std::int64_t playerId) const;

  bool IsPlayerParticipant(std::int64_t playerId) const {
    return GetAnyBattleWithPlayerAsParticipant(playerId) != nullptr;
  }
  bool IsGuildParticipant(std::int64_t guildId) const;
  bool IsAnyBattleActive(std::int64_t now) const;  // not finished; also if its time is not known

  // The starts of the first battle of a stage, and of the earliest one of a round.
  std::optional<std::int64_t> GetStartDateByStage(std::int32_t stage) const;
  std::optional<std::int64_t> GetStartDateByStageRound(std::int32_t stageRound) const;

  std::vector<const ITimedEvent*> GetTimedEvents() const override;

 protected:
  void OnUpdate() override;

 private:
  template <class F>
  Battle FindFirst(F condition) const;
  template <class F>
  Battles FindAll(F condition) const;

  std::vector<std::int32_t> _groups;
};

}  // namespace Zemlo
