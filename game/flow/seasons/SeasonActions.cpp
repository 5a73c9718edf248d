#include "game/flow/seasons/SeasonActions.h"

#include "framework/core/FindService.h"
#include "framework/core/ServiceLocator.h"
#include "game/config/StaticData.h"
#include "game/config/season/StaticSeasonPass.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/league/Season.h"
#include "game/net/BattleRequests.h"

namespace Zemlo {

bool SeasonActions::HasNoGuild() const {
  const auto& player = Root().Player;
  return player && player->GuildId.IsSent() && player->GuildId.Value() < 1;
}

void SeasonActions::GetLeague() {
  if (!HasNoGuild()) Send(Messages::BattleGetLeagueMessage());
}

void SeasonActions::GetLeagueAllData() {
  if (!HasNoGuild()) Send(Messages::PlayerGetLeagueMessage());
}

void SeasonActions::GetLeagueStats() {
  if (!HasNoGuild()) Send(Messages::BattleGetLeagueStatsMessage());
}

void SeasonActions::GetPlayersSeasonRanking(Finished onFinish) {
  Send(Messages::PlayerGetIndividualSeasonRankingMessage(), std::move(onFinish));
}

void SeasonActions::ClaimSeasonPassRewards(std::int32_t rewardNo, std::int32_t premiumNo, Answered onSuccess) {
  auto* logic = FindService<IBattleLogic>();
  const auto battle = logic ? logic->GetBattleToUseAttackPoints() : std::nullopt;
  const auto answer = Send(Messages::ClaimSeasonPassRewardsMessage(rewardNo, premiumNo, battle));
  ShowAsTaken(answer, rewardNo, false);
  ShowAsTaken(answer, premiumNo, true);
  if (Root().Player) Announcing(Root().Player)();
  AttachCallback(answer, std::move(onSuccess));
}

// The final tier is repeatable, so it has a counter instead of a mark.
void SeasonActions::ShowAsTaken(const Promise<ServerAnswer>& answer, std::int32_t no, bool premium) const {
  const auto pass = Root().Player ? Root().Player->SeasonPassData : nullptr;
  if (!pass || no < 1) return;
  const auto change = [&](Primitive<std::int32_t> PlayerSeasonPassData::* member, auto update) {
    const std::int32_t before = (*pass.*member).Value();
    update(*pass.*member);
    ShowUntilAnswered(answer, pass, member, before, Announcing(Root().Player));
  };
  if (IsFinalTier(no)) {
    change(premium ? &PlayerSeasonPassData::FinalPremiumRewardsClaimed : &PlayerSeasonPassData::FinalFreeRewardsClaimed,
           [](Primitive<std::int32_t>& claimed) { claimed.Update(claimed.Value() + 1); });
  } else {
    change(premium ? &PlayerSeasonPassData::TakenPremium : &PlayerSeasonPassData::TakenNormal,
           [&](Primitive<std::int32_t>&) { pass->SetAsTaken(no, premium); });
  }
}

bool SeasonActions::IsFinalTier(std::int32_t no) const {
  const StaticData* data = DataProvider::CurrentStaticData();
  if (data == nullptr || !Root().Season) return false;
  const auto tier = data->StaticSeasonPass->GetLast(Root().Season->No.Value());
  return tier && tier->Final && tier->No == no;
}

}  // namespace Zemlo
