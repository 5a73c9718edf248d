#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <set>
#include <vector>

#include "framework/data/KeyTable.h"
#include "game/model/battle/BattleActionsBase.h"

namespace Zemlo {

// The battles of the season, whose lines follow each other without a break.
class BattleActions : public BattleActionsBase {
 public:
  using BattleActionsBase::BattleActionsBase;

  void OnUpdate() override;

  // --- when

  std::int64_t GetStartTimestamp() override { return GetLineTimestamps(0).Start; }
  std::int64_t GetStartSkirmishTimestamp() override { return GetStartTimestamp(); }
  std::int64_t GetEndTimestamp() override { return GetLineTimestamps(GetLinesCount() - 1).End; }
  Span GetLineTimestamps(std::int32_t lineIndex) override;
  bool IsLineFinished(std::int32_t lineIndex, std::int64_t now) override;
  bool IsSkirmishModeActive(std::int32_t lineIndex, std::int64_t now) override;
  bool IsSkirmishModeActive(std::int64_t now) override { return now >= GetStartTimestamp(); }
  std::int64_t GetSkirmishModeTimestampForLine(std::int32_t lineIndex) { return GetLineTimestamps(lineIndex).Start; }
  std::int64_t GetSkirmishModeTimestampForBattle() { return GetStartTimestamp(); }
  // The end of the line that ends next.
  std::optional<std::int64_t> TryGetNextLineEndTimestamp(std::int64_t now);

  // --- lines

  std::int32_t GetDetailedLinesCount() const;  // those whose fighters are known
  std::int32_t GetLinesCount() const;
  std::vector<std::int32_t> GetLinesOrder() const;  // the last one first
  // A battle without a winner goes on for another line.
  bool IsOvertime(std::int32_t regularLinesCount) const { return GetDetailedLinesCount() > regularLinesCount; }
  bool IsOvertime(std::int32_t regularLinesCount, std::int64_t now);
  std::int32_t LineOwnerIndex(std::int64_t playerId) const;  // -1: he owns none
  bool IsPlayerLine(std::int32_t lineIndex, std::int64_t playerId) const;

  // --- who fights, and where he is drawn

  bool IsMyBattle() override;
  std::int64_t GetTeam1Id(bool checkSides) override;
  std::int64_t GetTeam2Id(bool checkSides) override;
  BattleGuildSide GetTeam1Side() override;
  BattleGuildSide GetTeam2Side() override;

  // --- scores

  Score GetLineScore(std::int32_t lineIndex) override;
  Score GetResult();
  Best GetBestChampionScore();
  Best GetBestTankScore();  // by shields; who broke them first
  struct MyScore {
    std::int64_t Champion = 0;
    std::int64_t Shields = 0;
  };
  MyScore GetMyScore(std::int64_t playerId);

  // With `swap` the player's own guild comes first.
  const std::set<std::int64_t>& GetGuild1FighterIds(std::int64_t myGuildId, bool swap);
  const std::set<std::int64_t>& GetGuild2FighterIds(std::int64_t myGuildId, bool swap);
  std::int64_t GetTeam1DummiesScore(std::int64_t myGuildId, bool swap);
  std::int64_t GetTeam2DummiesScore(std::int64_t myGuildId, bool swap);

  // Calls once everything about the fighters is known that the server tells.
  void DownloadMissingFightersInfo(std::function<void()> onFinish);

 protected:
  using BattleActionsBase::PreloadCache;

 private:
  struct CachedTankScore {
    std::int64_t Score = 0;      // shields
    std::int64_t Timestamp = 0;  // of the last one
  };
  // Over all lines.
  struct Totals {
    std::int64_t Champion = 0;
    CachedTankScore Tank;
  };
  struct BattleTotals {
    KeyTable<std::int64_t, Totals> Fighters;
    std::set<std::int64_t> Ids[2];  // of guild 1 and 2
    std::int64_t DummiesScore[2] = {};
  };
  const BattleTotals& PreloadCache();
  Score InScreenOrder(std::int64_t guild1, std::int64_t guild2);
  int FirstOf(std::int64_t myGuildId, bool swap) const;

  std::optional<BattleTotals> _totals;
  std::set<std::int64_t> _downloadingFightersInfo;
};

}  // namespace Zemlo
