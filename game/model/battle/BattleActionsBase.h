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
#include "game/model/chat/ChatConfig.h"
#include "game/model/guilds/GuildBanner.h"

namespace Zemlo {

class Guild;

// Answers what views ask about one battle. Guild 1 and 2 are those of the data; with `checkSides`, and wherever teams
// are named, 1 is the guild that is drawn on the left. Times are server time. What was worked out once is kept until
// the battle changes: nobody holds a list over an update and expects it to follow.
class BattleActionsBase : public Tracked {
 public:
  using Fighter = std::shared_ptr<FighterLog>;
  using FighterList = std::vector<Fighter>;

  explicit BattleActionsBase(Zemlo::Battle& battle) : Battle(battle) {}
  virtual ~BattleActionsBase() = default;

  Zemlo::Battle& Battle;

  // The battle changed.
  virtual void OnUpdate();

  // --- when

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

  // --- who fights, and where he is drawn

  virtual bool IsMyBattle() = 0;
  virtual std::int64_t GetPlayerTeamId();
  virtual std::int64_t GetTeam1Id(bool checkSides) = 0;
  virtual std::int64_t GetTeam2Id(bool checkSides) = 0;
  virtual BattleGuildSide GetTeam1Side() = 0;
  virtual BattleGuildSide GetTeam2Side() = 0;
  // As the server has it; none when it says nothing.
  virtual std::optional<bool> IsTeam1HomeSide() { return IsHomeSide(GetTeam1Id(true)); }
  virtual std::optional<bool> IsTeam2HomeSide() { return IsHomeSide(GetTeam2Id(true)); }
  virtual bool ShouldSwapSide();

  virtual std::unique_ptr<GuildBannerConfig> GetTeam1Banner();
  virtual std::unique_ptr<GuildBannerConfig> GetTeam2Banner();
  virtual std::string GetTeam1Name();
  virtual std::string GetTeam2Name();
  virtual std::string GetTeam1CountryCode();
  virtual std::string GetTeam2CountryCode();
  virtual void GetTeamPowers(std::function<void(std::int64_t left, std::int64_t right)> onFinish);
  virtual std::unique_ptr<ChatConfig> GetChatConfigToShareInfo();

  // --- fighters of a line: owners first, then by score

  struct Teams {
    FighterList Team1;
    FighterList Team2;
  };
  virtual Teams GetTeams(std::int32_t lineIndex, bool clearCache = false);
  // Of all lines, each fighter once.
  Teams GetTeams(bool clearCache = false);
  struct LineOwners : Teams {
    std::int32_t AddTeam1 = 0;  // how many others fight there
    std::int32_t AddTeam2 = 0;
  };
  LineOwners GetLineOwners(std::int32_t lineIndex);

  std::shared_ptr<BattleLines> GetAllLines() const;
  Fighter GetFighterAtLine(std::int64_t fighterId, std::int32_t lineIndex) const;
  Fighter GetFighterAtRandomLine(std::int64_t id);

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
  // His place in his team, before a gain that is not shown yet; 0 when he does not fight there.
  std::int32_t GetPlace(std::int32_t lineIndex, std::int64_t playerId, std::int64_t delayedScore);

  // What a line was worth to its winner; 0 for anybody else.
  std::int32_t GetResultForLine(std::optional<std::int64_t> winningGuild, std::int32_t lineIndex) const;
  std::int32_t GetResultForLatestEnded(std::int64_t myGuildId) const;

 protected:
  struct Line {
    FighterList All[2];  // of guild 1 and 2
    FighterList Owners[2];
    FighterList Others[2];
    Fighter Best;
  };
  const Line& PreloadCache(std::int32_t lineIndex, bool clearCache = false);
  // Where the guild that is drawn on the left has its lists.
  int Left() { return GetTeam2Side() == BattleGuildSide::Left ? 1 : 0; }

 private:
  std::optional<bool> IsHomeSide(std::int64_t teamId);

  std::map<std::int32_t, Line> _lines;
  std::optional<Teams> _allLines;  // guild 1 and 2
  std::unordered_map<std::int64_t, Fighter> _fightersById;
};

}  // namespace Zemlo
