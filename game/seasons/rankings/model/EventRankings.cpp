/*
 * Maps the event rankings to their server data and answers the IRanking queries from it. The
 * ladder supplies the entries, while the viewer's rank and score come from whichever own rank was
 * sent, not from a search of the ladder.
 */
#include "game/seasons/rankings/model/EventRankings.h"

#include "framework/data/RootMembers.h"

namespace Zemlo {

ENUM(GlobalRanking, Unknown, BossEventGlobal, HitThreeEventGlobal, LotteryEventGlobal, BossEventGuildGlobal)
    .UnknownIsZero();

namespace UniversalRanking {
ENUM(RankingType, Unknown, Guilds, Players).UnknownIsZero();
}  // namespace UniversalRanking

TYPE(RankingLadderEntry, Bridge) {
  // Values are matched by order, so score has to stay before id.
  ByPosition();
  Member("score", &RankingLadderEntry::Score);
  Member("id", &RankingLadderEntry::Id);
}
TYPE(EventRankingEntry, RankingLadderEntry) {
  ByPosition();
}
TYPE(LadderRank, Bridge) {
  Member("rank", &LadderRank::Rank);
  Member("score", &LadderRank::Score);
}
TYPE(Ranking, Bridge) {
  Member("type", &Ranking::Type);
  Member("ladder", &Ranking::Ladder);
  Member("player_rank", &Ranking::PlayerRank);
  Member("guild_rank", &Ranking::GuildRank);
}

static const Data::RootMember<Rankings> RankingsMember("ranking");

UniversalRanking::RankingType Ranking::GetRankingType() const {
  using enum UniversalRanking::RankingType;
  // Decided by which rank is present, not by the Type member. The player rank wins if both are, as
  // in MyRank.
  return PlayerRank ? Players : GuildRank ? Guilds : Unknown;
}

IRanking::Entries Ranking::GetRankingData() const {
  return Ladder ? Entries(Ladder->Value().begin(), Ladder->Value().end()) : Entries();
}

// The id is not needed, because the server sends the own rank separately. No rank gives nullopt
// rather than 0.
std::optional<std::int32_t> Ranking::GetMyRank(std::int64_t) const {
  const LadderRank* mine = MyRank();
  return mine == nullptr ? std::nullopt : std::optional(mine->Rank);
}

std::optional<std::int64_t> Ranking::GetMyScore(std::int64_t) const {
  const LadderRank* mine = MyRank();
  return mine == nullptr ? std::nullopt : std::optional(mine->Score);
}

}  // namespace Zemlo
