/*
 * Sends the league and season requests, and shows claimed season pass tiers as taken before the
 * server has answered. Each claim changes the local pass data at once and leaves in
 * _claimsUnderWay a step that repeats the change. When an answer arrives, the steps still in the
 * list run again, because that answer may have brought data from before the later claims.
 */
#include "game/flow/seasons/SeasonActions.h"

#include <algorithm>

#include "framework/core/ServiceLocator.h"
#include "game/config/StaticData.h"
#include "game/config/season/StaticSeasonPass.h"
#include "game/flow/GameServices.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/league/Season.h"
#include "game/net/BattleRequests.h"

namespace Zemlo {

// True only when the server has sent a guild id below 1. While the player or the id is unknown
// this is false, and the league requests go out.
bool SeasonActions::HasNoGuild() const {
  const auto& player = Root().Player;
  return player && player->GuildId.IsSent() && player->GuildId.Value() < 1;
}

void SeasonActions::GetLeague() {
  if (!HasNoGuild()) SendRequest<Messages::BattleGetLeagueMessage>();
}

void SeasonActions::GetLeagueAllData() {
  if (!HasNoGuild()) SendRequest<Messages::PlayerGetLeagueMessage>();
}

Promise<> SeasonActions::GetLeagueStats() {
  return HasNoGuild() ? NotSent() : SendRequest<Messages::BattleGetLeagueStatsMessage>();
}

void SeasonActions::GetPlayersSeasonRanking(Finished onFinish) {
  AttachCallback(SendRequest<Messages::PlayerGetIndividualSeasonRankingMessage>(), std::move(onFinish));
}

void SeasonActions::ClaimSeasonPassRewards(std::int32_t rewardNo, std::int32_t premiumNo, Answered onSuccess) {
  const auto battle = GameServices::BattleLogic()->GetBattleToUseAttackPoints();
  // The request goes first, since both marks are tied to its answer. The player is announced after
  // both, so listeners see the two tiers change together.
  const auto answer = SendRequest<Messages::ClaimSeasonPassRewardsMessage>(rewardNo, premiumNo, battle);
  ShowAsTaken(answer, rewardNo, false);
  ShowAsTaken(answer, premiumNo, true);
  if (Root().Player) Announcing(Root().Player)();
  AttachCallback(answer, std::move(onSuccess));
}

// The final tier is repeatable, so it has a counter instead of a mark.
void SeasonActions::ShowAsTaken(const Promise<ServerAnswer>& answer, std::int32_t no, bool premium) {
  using Pass = PlayerSeasonPassData;
  const auto pass = Root().Player ? Root().Player->SeasonPassData : nullptr;
  if (!pass || no < 1) return;
  const bool isFinal = IsFinalTier(no);
  Primitive<std::int32_t> Pass::* const member =
      isFinal ? (premium ? &Pass::FinalPremiumRewardsClaimed : &Pass::FinalFreeRewardsClaimed)
              : (premium ? &Pass::TakenPremium : &Pass::TakenNormal);
  // Read before show() changes the value, because this is what ShowUntilAnswered receives as the
  // earlier state.
  const std::int32_t before = (*pass.*member).Value();
  // Safe to repeat, as it never counts a claim twice. Two quick final claims starting from 2 show
  // 3 and then 4. If the first answer brings back 3, running the second step again gives max(3, 3
  // + 1) = 4.
  const auto show = [=] {
    auto& value = *pass.*member;
    isFinal ? value.Update(std::max(value.Value(), before + 1)) : pass->SetAsTaken(no, premium);
  };
  show();
  ShowUntilAnswered(answer, pass, member, before, Announcing(Root().Player));

  // The answer to an earlier claim does not know this one yet.
  const auto claim = _claimsUnderWay.insert(_claimsUnderWay.end(), show);
  answer.Finally(this, [this, claim] { _claimsUnderWay.erase(claim); });
  answer.Then(this, [this] {
    for (const Done& showAgain : _claimsUnderWay) showAgain();
  });
}

// The number has to match the last tier of the running season, and that tier must be marked as
// final. Without a season every tier is treated as an ordinary one.
bool SeasonActions::IsFinalTier(std::int32_t no) const {
  const auto& season = Root().Season;
  const auto tier = season ? GameServices::StaticData()->StaticSeasonPass->GetLast(season->No.Value()) : nullptr;
  return tier && tier->Final && tier->No == no;
}

}  // namespace Zemlo
