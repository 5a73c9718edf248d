#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "game/model/battle/Battle.h"
#include "game/model/battle/Team.h"
#include "game/model/chat/ChatConfig.h"

namespace Zemlo {

// Queries on one battle, for views. "Guild" 1 and 2 follow the server data; "team" 1 (or guild 1 with `checkSides`) is
// the one drawn on the left. Timestamps are server time. Results are cached until the battle changes, and returned
// lists are snapshots.
class BattleActionsBase : public Tracked {
 public:
  using Fighter = std::shared_ptr<FighterLog>;
  using FighterList = std::vector<Fighter>;

  explicit BattleActionsBase(Zemlo::Battle& battle) : Battle(battle) {}
  virtual ~BattleActionsBase() = default;

  Zemlo::Battle& Battle;

  // Clears the caches. Called when the battle changes.
  virtual void OnUpdate();

  // --- timing

  struct Span {
    std::int64_t Start = 0;
    std::int64_t End = 0;
    bool Contains(std::int64_t moment) const { return Start <= moment && moment < End; }
  };
  virtual std::int64_t GetStartTimestamp() = 0;
  virtual std::int64_t GetStartSkirmishTimestamp() = 0;
  virtual std::int64_t GetEndTimestamp() = 0;
  virtual Span GetLineTimestamps(std::int32_t lineIndex) = 0;
  virtual bool IsLineFinished(std::int32_t lineIndex, std::int64_t now) = 0;
  virtual bool IsSkirmishModeActive(std::int32_t, std::int64_t) { return false; }
  virtual bool IsSkirmishModeActive(std::int64_t) { return false; }

  // --- teams and sides

  virtual bool IsMyBattle() = 0;
  virtual std::int64_t GetPlayerTeamId();
  virtual std::int64_t GetTeam1Id(bool checkSides) = 0;
  virtual std::int64_t GetTeam2Id(bool checkSides) = 0;
  virtual BattleGuildSide GetTeam1Side() = 0;
  virtual BattleGuildSide GetTeam2Side() = 0;
  // Return nullopt if the server did not send the side.
  virtual std::optional<bool> IsTeam1HomeSide() { return IsHomeSide(GetTeam1Id(true)); }
  virtual std::optional<bool> IsTeam2HomeSide() { return IsHomeSide(GetTeam2Id(true)); }
  virtual bool ShouldSwapSide();
  bool IsMyTeamLeft() { return GetTeam1Id(true) == GetPlayerTeamId(); }

  // Returns both teams with everything that screens show of them.
  virtual BattleTeams GetBattleTeams();
  std::shared_ptr<const GuildBannerConfig> GetTeam1Banner() { return GetBattleTeams().Left.Banner; }
  std::shared_ptr<const GuildBannerConfig> GetTeam2Banner() { return GetBattleTeams().Right.Banner; }
  std::string GetTeam1Name() { return GetBattleTeams().Left.Name; }
  std::string GetTeam2Name() { return GetBattleTeams().Right.Name; }
  std::string GetTeam1CountryCode() { return GetBattleTeams().Left.CountryCode; }
  std::string GetTeam2CountryCode() { return GetBattleTeams().Right.CountryCode; }
  virtual void GetTeamPowers(std::function<void(std::int64_t left, std::int64_t right)> onFinish);
  virtual std::unique_ptr<ChatConfig> GetChatConfigToShareInfo();

  // --- fighters of a line: owners first, then by score

  struct Teams {
    FighterList Team1;
    FighterList Team2;
  };
  virtual Teams GetTeams(std::int32_t lineIndex, bool clearCache = false);
  // Returns the fighters of all lines, without duplicates.
  Teams GetTeams(bool clearCache = false);
  struct LineOwners : Teams {
    std::int32_t AddTeam1 = 0;  // number of non-owner fighters
    std::int32_t AddTeam2 = 0;
  };
  LineOwners GetLineOwners(std::int32_t lineIndex);

  std::shared_ptr<BattleLines> GetAllLines() const;
  Fighter GetFighterAtLine(std::int64_t fighterId, std::int32_t lineIndex) const;
  Fighter GetFighterAtRandomLine(std::int64_t id);

  // Returns true if the fighter's team is drawn on the left.
  bool IsOnLeft(const FighterLog& fighter) { return (fighter.Team.Value() == 1 ? 0 : 1) == Left(); }

  // --- scores

  struct Score {
    std::int64_t Team1 = 0;
    std::int64_t Team2 = 0;
  };
  virtual Score GetLineScore(std::int32_t lineIndex) = 0;

  struct Best {
    std::int64_t PlayerId = 0;
    std::int64_t Score = 0;
  };
  Best GetTheBestPlayerOnLine(std::int32_t lineIndex);
  // Returns the player's rank in the team, excluding `delayedScore`, or 0 if the player is not on the line.
  std::int32_t GetPlace(std::int32_t lineIndex, std::int64_t playerId, std::int64_t delayedScore);

  // Returns the line's points if the given team won it, otherwise 0. A team is a guild, or a country in some
  // tournaments.
  std::int32_t GetResultForLine(std::optional<std::int64_t> winningTeam, std::int32_t lineIndex);
  std::int32_t GetResultForLatestEnded(std::int64_t myTeamId);

 protected:
  struct Line {
    FighterList All[2];  // guild 1, guild 2
    FighterList Owners[2];
    FighterList Others[2];
    Fighter Best;
  };
  const Line& PreloadCache(std::int32_t lineIndex, bool clearCache = false);
  // Returns the list index of the guild drawn on the left.
  int Left() { return GetTeam2Side() == BattleGuildSide::Left ? 1 : 0; }

 private:
  std::optional<bool> IsHomeSide(std::int64_t teamId);

  std::map<std::int32_t, Line> _lines;
  std::optional<Teams> _allLines;  // in guild order, not screen order
  std::unordered_map<std::int64_t, Fighter> _fightersById;
};

std::shared_ptr<Battle> FindBattle(std::int64_t id);  // null if it is unknown

// Returns the queries on a battle. Null if the battle is, or if no feature handles its type.
inline BattleActionsBase* QueriesOf(const std::shared_ptr<Battle>& battle) {
  return battle ? battle->Actions() : nullptr;
}
template <class T>
T* QueriesOf(const std::shared_ptr<Battle>& battle) {
  return dynamic_cast<T*>(QueriesOf(battle));
}

// Returns the points that a team gets for winning a line.
std::int32_t PointsForLine(std::int32_t lineIndex);

// Returns the teams of a battle, without names if it is null.
BattleTeams TeamsOf(const std::shared_ptr<Battle>& battle);

}  // namespace Zemlo
