/*
 * Creates the shared configuration groups, each under its own table name, and lists them for the
 * base class. The members and the list refer to the same objects, so what is loaded through the
 * base is what features read from the members.
 */
#include "game/config/StaticData.h"

#include "framework/assets/catalogue/GraphicFiles.h"
#include "framework/diagnostics/errors/SuppressErrors.h"
#include "game/config/items/StaticItems.h"
#include "game/config/season/Divisions.h"
#include "game/config/season/RankingRewards.h"
#include "game/config/season/StaticSeasonPass.h"
#include "game/config/season/StaticSeasons.h"
#include "game/config/season/StaticTrophies.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/config/shop/StaticShops.h"
#include "game/config/texts/ClientStrings.h"

namespace Zemlo {

// The Zemlo:: prefix is needed where a member has the same name as its class: inside this class,
// plain StaticItems means the member. StaticGameSettings needs none, because its member is called
// GameSettings.
StaticData::StaticData()
    : GraphicFiles(std::make_shared<Halvik::GraphicFiles>("static_files")),
      GameSettings(std::make_shared<StaticGameSettings>("static_gamesettings")),
      DivisionBattleRewards(std::make_shared<Zemlo::DivisionBattleRewards>("static_divisionbattlerewards")),
      DivisionSettings(std::make_shared<Zemlo::DivisionSettings>("static_divisionsettings")),
      PlayerRankingRewards(std::make_shared<Zemlo::PlayerRankingRewards>("static_playerrankingrewards")),
      StaticItems(std::make_shared<Zemlo::StaticItems>("static_items")),
      StaticSeasonPass(std::make_shared<Zemlo::StaticSeasonPass>("static_seasonpasses")),
      StaticShops(std::make_shared<Zemlo::StaticShops>("static_shops")),
      DailyLoginRewards(std::make_shared<Zemlo::DailyLoginRewards>("static_dailyloginrewards")),
      ClientStrings(std::make_shared<Zemlo::ClientStrings>("static_clientstrings")),
      StaticLeagueRewards(std::make_shared<Zemlo::StaticLeagueRewards>("static_leaguerewards")),
      StaticSeasons(std::make_shared<Zemlo::StaticSeasons>("static_seasons")),
      StaticTrophies(std::make_shared<Zemlo::StaticTrophies>("static_trophies")),
      SuppressErrors(std::make_shared<ErrorLogger::SuppressErrors>("static_suppresserrors")) {}

// A new group needs a member, an initializer and an entry here. Without the entry it would still
// be constructed, but the base class would not get it from this list.
StaticData::Groups StaticData::CacheEntries() {
  return {GraphicFiles,        GameSettings,     DivisionBattleRewards, DivisionSettings,  PlayerRankingRewards,
          StaticItems,         StaticSeasonPass, StaticShops,           DailyLoginRewards, ClientStrings,
          StaticLeagueRewards, StaticSeasons,    StaticTrophies,        SuppressErrors};
}

}  // namespace Zemlo
