/*
 * Registers the names of the gift enums, so that their values can be looked up by text. The names
 * repeat the enumerators in the header, so a new enumerator has to be added in both places. None
 * is zero in every enum here, which makes it the result for unknown names.
 */
#include "parts/core/gifts/GiftTypes.h"

namespace Parts {

ENUM(GiftType, None, Xp, Energy, Score, SuperXp, SuperEnergy, SuperScore, XpLost, ShLost, XpProtect, SeasonPassPoints,
     Gems, DuplicatePoints, ScLost)
    .UnknownIsZero();
// An alias is a second name for an existing group, so SkinSent is read as ItemSent.
ENUM(GiftGroup, None, Normal, Battle, XpLost, ShieldLost, XpProtect, Facebook, ItemSent, CardDeck, League, SeasonRank,
     GTrophy, PTrophy, AClaimedBattle, AClaimedSPass, EBattle, TournamentPromotion, TournamentFinished,
     BattleTournament, TrainingFinished, HitThreeEventMilestone, HitThreeEventRanking, HitThreeEventGlobal, CardEvent,
     PveChallenge, Lottery, BossEventGlobal, JokerCard, Tutorial, SeasonPass, Achievement, LotteryEventRanking,
     LotteryEventGlobal, ArithmeticRun, Stones, SeasonWrapped, ScLost)
    .UnknownIsZero()
    .Alias("SkinSent", GiftGroup::ItemSent)
    .Alias("Hit3Milestone", GiftGroup::HitThreeEventMilestone)
    .Alias("Hit3Ranking", GiftGroup::HitThreeEventRanking)
    .Alias("Hit3Global", GiftGroup::HitThreeEventGlobal);
ENUM(BattleGuildSide, None, Left, Right).UnknownIsZero();
ENUM(BattleResult, None, Lost, Draw, Won).UnknownIsZero();
ENUM(TournamentType, None, Zone, Global).UnknownIsZero();

}  // namespace Parts
