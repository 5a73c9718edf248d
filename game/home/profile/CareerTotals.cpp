/*
 * Sums a player's season records into career totals and writes a total to a text with its switch.
 */
#include "game/home/profile/CareerTotals.h"

#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/player/PlayersHistory.h"
#include "game/shell/utils/TextSetterExtensions.h"

namespace Zemlo {

void CareerTotals::Add(const PlayerHistoryStats& stats) {
  // A season without data leaves the totals as they are.
  if (!stats.Data) return;
  const PlayerHistoryData& data = *stats.Data;
  WonLines += data.WonLines;
  WonBattles += data.WonBattles;
  Bosses += data.Bosses;
  Tanks += data.Tanks;
  SeasonPasses += data.SeasonPassWon ? 1 : 0;
  GoldRushes += data.GoldRushWon;
  ChestRushes += data.ChestRushWon;
  // Only first place is a title: places 1, 3 and 1 add 2.
  GuildSeasons += data.SeasonPlace == 1 ? 1 : 0;
  LocalTournaments += data.LocalTournamentWon;
  GlobalTournaments += data.GlobalTournamentWon;
  // Widening the first term makes the whole sum 64-bit.
  OtherTournaments += std::int64_t{data.NationalTournamentWon} + data.ContinentalTournamentWon +
                      data.ChampionsTournamentWon + data.SuperCupTournamentWon + data.RisingStarsTournamentWon;
}

void ShowTotal(const Ref<TextSetter>& text, const Ref<MultiSwitch>& isAny, std::int64_t total) {
  SafeSetText(text, total);
  SetStateSafe(isAny, total > 0);
}

}  // namespace Zemlo
