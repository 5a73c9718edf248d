#pragma once

#include <cstdint>

#include "engine/base/Enum.h"

namespace Parts {

// The resource that a gift grants or reports as lost.
enum class GiftType : std::int32_t {
  None,
  Xp,
  Energy,
  Score,
  SuperXp,
  SuperEnergy,
  SuperScore,
  XpLost,
  ShLost,
  XpProtect,
  SeasonPassPoints,
  Gems,
  DuplicatePoints,
  ScLost,
};

// The source of a gift.
enum class GiftGroup : std::int32_t {
  None,
  Normal,
  Battle,
  XpLost,
  ShieldLost,
  XpProtect,
  Facebook,
  ItemSent,
  CardDeck,
  League,
  SeasonRank,
  GTrophy,
  PTrophy,
  AClaimedBattle,
  AClaimedSPass,
  EBattle,
  TournamentPromotion,
  TournamentFinished,
  BattleTournament,
  TrainingFinished,
  HitThreeEventMilestone,
  HitThreeEventRanking,
  HitThreeEventGlobal,
  CardEvent,
  PveChallenge,
  Lottery,
  BossEventGlobal,
  JokerCard,
  Tutorial,
  SeasonPass,
  Achievement,
  LotteryEventRanking,
  LotteryEventGlobal,
  ArithmeticRun,
  Stones,
  SeasonWrapped,
  ScLost,
};

// The side of the screen on which a guild is drawn; left is home.
enum class BattleGuildSide : std::int32_t { None, Left, Right };
enum class BattleResult : std::int32_t { None, Lost, Draw, Won };
enum class TournamentType : std::int32_t { None, Zone, Global };

}  // namespace Parts
