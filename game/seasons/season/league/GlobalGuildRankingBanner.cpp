/*
 * Shows the leading guild of the global and of the local ranking, with the place of the player's
 * guild in each. The banner requests the league stats when enabled, and draws both slots at once,
 * again when the request ends, and on each LeagueStatsGuildRanks event. Both slots share the one
 * loading flag.
 */
#include "game/seasons/season/league/GlobalGuildRankingBanner.h"

#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/seasons/SeasonActions.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/model/guilds/Guilds.h"

namespace Zemlo {

TYPE(GlobalGuildRankingBannerSlot, Component) {
  Field("_guildName", &GlobalGuildRankingBannerSlot::_guildName);
  Field("_guildScore", &GlobalGuildRankingBannerSlot::_guildScore);
  Field("_guildBanner", &GlobalGuildRankingBannerSlot::_guildBanner);
  Field("_myGuildPlace", &GlobalGuildRankingBannerSlot::_myGuildPlace);
  Field("_state", &GlobalGuildRankingBannerSlot::_state);
}
TYPE(GlobalGuildRankingBanner, Component) {
  Field("_globalSlot", &GlobalGuildRankingBanner::_globalSlot);
  Field("_localSlot", &GlobalGuildRankingBanner::_localSlot);
}

void GlobalGuildRankingBannerSlot::Setup(const LeagueStatsGuildRank* rank, bool isLoading) {
  // A known rank wins over loading, so earlier data stays on view during a new request. Without a
  // rank only the state changes, and the texts keep their old values.
  _state->SetState(rank != nullptr ? Known : isLoading ? Loading : Unknown);
  if (rank == nullptr) return;
  const std::int64_t id = rank->TopGuildId;
  const auto guild = FindGuild(id);
  _guildName->SetText(guild ? guild->Name.Value() : "");
  _guildScore->SetText(rank->TopGuildScore);
  _guildBanner->Setup(id, /*showCap=*/true, /*joinEnabled=*/false);
  _myGuildPlace->SetText(rank->MyGuildPos);
}

void GlobalGuildRankingBanner::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  // Set before the request, because a callback that ran at once would otherwise have its false
  // overwritten. Once it is cleared, a missing rank shows as Unknown and no longer as Loading.
  _isLoading = true;
  GameServices::Game()->SeasonActions->GetLeagueStats().Finally(this, [this] {
    _isLoading = false;
    Setup();
  });
  Setup();
}

void GlobalGuildRankingBanner::Setup() {
  // This copy of the pointer keeps the ranks alive while the slots read them through raw pointers.
  const auto ranks = Live().LeagueStatsGuildRanks;
  _globalSlot->Setup(ranks ? ranks->Global.get() : nullptr, _isLoading);
  _localSlot->Setup(ranks ? ranks->Local.get() : nullptr, _isLoading);
}

}  // namespace Zemlo
