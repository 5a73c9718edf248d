/*
 * Tracks claimed season pass tiers as bits, with one mask for the normal track and one for
 * premium.
 */
#include "game/config/season/PlayerSeasonPassData.h"

#include <bit>

namespace Zemlo {

namespace {

constexpr std::int32_t MostTiers = 32;

// Tier 3 gives 1 << 2 = 4. A number outside 1 to 32 gives 0, which avoids an undefined shift,
// reads as not taken and makes SetAsTaken do nothing.
std::uint32_t BitOf(std::int32_t no) {
  return no < 1 || no > MostTiers ? 0 : 1u << (no - 1);
}

}  // namespace

TYPE(PlayerSeasonPassData, Bridge) {
  Member("pts", &PlayerSeasonPassData::Points);
  Member("ptsrank", &PlayerSeasonPassData::PointsRank);
  Member("tkn_n", &PlayerSeasonPassData::TakenNormal);
  Member("tkn_p", &PlayerSeasonPassData::TakenPremium);
  Member("ex", &PlayerSeasonPassData::ExpireTs);
  Member("final_cnt", &PlayerSeasonPassData::FinalPremiumRewardsClaimed);
  Member("final_cnt_free", &PlayerSeasonPassData::FinalFreeRewardsClaimed);
}

bool PlayerSeasonPassData::IsTaken(std::int32_t no, bool premium) const {
  return (Taken(premium) & BitOf(no)) != 0;
}

std::int32_t PlayerSeasonPassData::GetMaxTakenNo(bool premium) const {
  // The width is the position of the highest set bit: mask 101 gives 3, even though tier 2 is
  // unclaimed.
  return std::bit_width(Taken(premium));
}

void PlayerSeasonPassData::SetAsTaken(std::int32_t no, bool premium) {
  if (BitOf(no) == 0) return;
  (premium ? TakenPremium : TakenNormal).Update(static_cast<std::int32_t>(Taken(premium) | BitOf(no)));
}

}  // namespace Zemlo
