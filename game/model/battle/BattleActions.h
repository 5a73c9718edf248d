#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <vector>

#include "game/model/battle/BattleActionsBase.h"

namespace Zemlo {

// Queries for season battles, whose lines run back to back.
class BattleActions : public BattleActionsBase {
 public:
  using BattleActionsBase::BattleActionsBase;

  void OnUpdate() override;

  // --- timing

  std::int64_t GetStartTimestamp() override { return GetLineTimestamps(0).Start; }
  std::int64_t GetStartSkirmishTimestamp() override { return GetStartTimestamp(); }
  std::int64_t GetEndTimestamp() override { return GetLineTimestamps(GetLinesCount() - 1).End; }
  Span GetLineTimestamps(std::int32_t lineIndex) override;
  bool IsLineFinished(std::int32_t lineIndex, std::int64_t now) override;
  bool IsSkirmishModeActive(std::int32_t lineIndex, std::int64_t now) override;
  bool IsSkirmishModeActive(std::int64_t now) override { return now >= GetStartTimestamp(); }
  std::int64_t GetSkirmishModeTimestampForLine(std::int32_t lineIndex) { return GetLineTimestamps(lineIndex).Start; }
  std::int64_t GetSkirmishModeTimestampForBattle() { return GetStartTimestamp(); }
  // Returns the earliest line end after `now`.
  std::optional<std::int64_t> TryGetNextLineEndTimestamp(std::int64_t now);

  // --- lines

  std::int32_t GetDetailedLinesCount() const;  // lines whose fighters are known
  std::int32_t GetLinesCount() const;
  std::vector<std::int32_t> GetLinesOrder() const;  // last line first
  // A tied battle is extended by another line.
  bool IsOvertime(std::int32_t regularLinesCount) const { return GetDetailedLinesCount() > regularLinesCount; }
  bool IsOvertime(std::int32_t regularLinesCount, std::int64_t now);
  std::int32_t LineOwnerIndex(std::int64_t playerId) const;  // -1 if the player owns no line
  bool IsPlayerLine(std::int32_t lineIndex, std::int64_t playerId) const;

  // --- teams and sides

  bool IsMyBattle() override;
  std::int64_t GetTeam1Id(bool checkSides) override;
  std::int64_t GetTeam2Id(bool checkSides) override;
  BattleGuildSide GetTeam1Side() override;
  BattleGuildSide GetTeam2Side() override;

  // --- scores

  Score GetLineScore(std::int32_t lineIndex) override;
  Score GetResult();
  // The server names the same players in the rewards: among equal ones the smallest id wins.
  Best GetBestChampionScore();
  Best GetBestTankScore();  // most shields broken; the earliest wins ties
  struct MyScore {
    std::int64_t Champion = 0;
    std::int64_t Shields = 0;
  };
  MyScore GetMyScore(std::int64_t playerId);

  // With `swap`, the player's guild counts as guild 1.
  const std::set<std::int64_t>& GetGuild1FighterIds(std::int64_t myGuildId, bool swap);
  const std::set<std::int64_t>& GetGuild2FighterIds(std::int64_t myGuildId, bool swap);
  std::int64_t GetTeam1DummiesScore(std::int64_t myGuildId, bool swap);
  std::int64_t GetTeam2DummiesScore(std::int64_t myGuildId, bool swap);

  // Downloads missing fighter profiles, then calls `onFinish`.
  void DownloadMissingFightersInfo(std::function<void()> onFinish);

 protected:
  using BattleActionsBase::PreloadCache;

 private:
  struct CachedTankScore {
    std::int64_t Score = 0;      // shields broken
    std::int64_t Timestamp = 0;  // when the last shield was broken
  };
  // Totals over all lines.
  struct Totals {
    std::int64_t Champion = 0;
    CachedTankScore Tank;
  };
  struct BattleTotals {
    std::map<std::int64_t, Totals> Fighters;
    std::set<std::int64_t> Ids[2];  // guild 1, guild 2
    std::int64_t DummiesScore[2] = {};
  };
  const BattleTotals& PreloadCache();
  Score InScreenOrder(std::int64_t guild1, std::int64_t guild2);
  int FirstOf(std::int64_t myGuildId, bool swap) const;

  std::optional<BattleTotals> _totals;
  std::set<std::int64_t> _downloadingFightersInfo;
};

}  // namespace Zemlo
