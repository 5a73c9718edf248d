#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "framework/data/Map.h"
#include "game/model/battle/BattleMove.h"
#include "game/model/league/SeasonEvents.h"
#include "game/seasons/rankings/model/EventRankings.h"

namespace Zemlo {

class Season;
class StaticLotteryEvent;

// The player's progress in a lottery event. The server decides every change.
class PlayerLotteryEvent : public Bridge {
 public:
  std::uint32_t Key = 0;
  Primitive<std::uint16_t> CurrentStage;  // from 1
  BitField Progress;                      // the opened chests of the current stage
  Primitive<std::uint64_t> RankingPoints;

  void SetKey(std::uint32_t key) { Key = key; }

  // True past the last stage of a limited event, and for a missing event.
  bool IsCompleted(const StaticLotteryEvent* staticEvent) const;
  std::int32_t StagesCompleted() const { return std::max(CurrentStage.Value() - 1, 0); }
};
class PlayerLotteryEvents : public Map<std::uint32_t, PlayerLotteryEvent> {};

// The player's ranking group in a lottery event.
class LotteryEventRanking : public Bridge, public IRanking {
 public:
  std::uint32_t Key = 0;
  Primitive<std::uint64_t> MyPlayerPoints;
  std::shared_ptr<EventRanking> Ranking;  // best first

  void SetKey(std::uint32_t key) { Key = key; }

  UniversalRanking::RankingType GetRankingType() const override { return UniversalRanking::RankingType::Players; }
  Entries GetRankingData() const override;
  std::optional<std::int32_t> GetMyRank(std::int64_t myPlayerId) const override;
  std::optional<std::int64_t> GetMyScore(std::int64_t myPlayerId) const override;
};
class LotteryEventRankings : public Map<std::uint32_t, LotteryEventRanking> {};

class SeasonLotteryEvent : public SeasonEvent {
 public:
  std::uint32_t EventId() const { return static_cast<std::uint32_t>(Id.Value()); }
};

// The season's schedule.
class SeasonLotteryEvents : public SeasonEvents<SeasonLotteryEvent> {
 public:
  std::shared_ptr<SeasonLotteryEvent> Find(std::uint32_t eventId) const;
};

namespace SeasonExtensions {

// The season may be null. Returns null if it has no such events.
std::shared_ptr<SeasonLotteryEvents> LotteryEvents(const Season* season);

}  // namespace SeasonExtensions

}  // namespace Zemlo
