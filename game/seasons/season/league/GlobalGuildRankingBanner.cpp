#include "game/seasons/season/league/GlobalGuildRankingBanner.h"

#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/seasons/SeasonActions.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/shell/guilds/GuildWidgets.h"

namespace Zemlo {

TYPE(GlobalGuildRankingBannerSlot, Component) {
  Field("_guildName", &GlobalGuildRankingBannerSlot::_guildName);
  Field("_guildScore", &GlobalGuildRankingBannerSlot::_guildScore);
  Field("_guildBanner", &GlobalGuildRankingBannerSlot::_guildBanner);
  Field("_myGuildPlace", &GlobalGuildRankingBannerSlot::_myGuildPlace);
}
TYPE(GlobalGuildRankingBanner, Component) {
  Field("_globalSlot", &GlobalGuildRankingBanner::_globalSlot);
  Field("_localSlot", &GlobalGuildRankingBanner::_localSlot);
}

void GlobalGuildRankingBannerSlot::Setup(std::int64_t topGuildId, std::int64_t topGuildScore,
                                         std::int32_t myGuildPlace) {
  const auto guild = FindGuild(topGuildId);
  _guildName->SetText(guild ? guild->Name.Value() : "");
  _guildScore->SetText(topGuildScore);
  _guildBanner->Setup(topGuildId, /*showCap=*/true, /*joinEnabled=*/false);
  _myGuildPlace->SetText(myGuildPlace);
}

void GlobalGuildRankingBanner::OnEnable() {
  GameServices::Subscribe<LeagueStatsGuildRanks>(this);
  if (const Gameplay* game = GameServices::Game()) game->SeasonActions->GetLeagueStats();
  Setup();
}

void GlobalGuildRankingBanner::OnDisable() {
  GameServices::Unsubscribe<LeagueStatsGuildRanks>(this);
}

void GlobalGuildRankingBanner::Setup() {
  const auto ranks = Live().LeagueStatsGuildRanks;
  const auto show = [](GlobalGuildRankingBannerSlot& slot, const LeagueStatsGuildRank* rank) {
    if (rank == nullptr) {
      slot.Setup(0, 0, 0);
    } else {
      slot.Setup(rank->TopGuildId, rank->TopGuildScore, rank->MyGuildPos);
    }
  };
  show(*_globalSlot, ranks ? ranks->Global.get() : nullptr);
  show(*_localSlot, ranks ? ranks->Local.get() : nullptr);
}

}  // namespace Zemlo
