#include "game/flow/seasons/SeasonActions.h"

#include "framework/core/FindService.h"
#include "framework/core/ServiceLocator.h"
#include "game/model/Root.h"
#include "game/model/battle/IBattleLogic.h"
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

void SeasonActions::GetPlayersSeasonRanking() {
  Send(Messages::PlayerGetIndividualSeasonRankingMessage());
}

void SeasonActions::ClaimSeasonPassRewards(std::int32_t rewardNo, std::int32_t premiumNo, Answered onSuccess) {
  const auto pass = Root().Player ? Root().Player->SeasonPassData : nullptr;
  const std::int32_t normal = pass ? pass->TakenNormal.Value() : 0;
  const std::int32_t premium = pass ? pass->TakenPremium.Value() : 0;
  if (pass) {
    pass->SetAsTaken(rewardNo, false);
    pass->SetAsTaken(premiumNo, true);
  }
  auto* logic = FindService<IBattleLogic>();
  const auto battle = logic ? logic->GetBattleToUseAttackPoints() : std::nullopt;
  const auto answer = Send(Messages::ClaimSeasonPassRewardsMessage(rewardNo, premiumNo, battle));
  if (pass) {
    ShowUntilAnswered(answer, pass, &PlayerSeasonPassData::TakenNormal, normal, Announcing(Root().Player));
    ShowUntilAnswered(answer, pass, &PlayerSeasonPassData::TakenPremium, premium, Announcing(Root().Player));
  }
  AttachCallback(answer, std::move(onSuccess));
}

}  // namespace Zemlo
