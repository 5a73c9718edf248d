/*
 * Fills the view of one season of a player's history: the season and division at the top, a slot
 * for each record, and tooltips that split up the title counts. SeasonHistorySlots::Setup rebuilds
 * the slots from the list, and each slot turns its record into totals that it keeps. The numbers
 * on the slot come from these totals. The tooltip handlers read the same totals later, so a
 * tooltip has nothing to show until Setup has run.
 */
#include "game/home/profile/SeasonHistorySlots.h"

#include "engine/ui/graphic/Label.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/config/StaticData.h"
#include "game/config/season/Divisions.h"
#include "game/flow/GameServices.h"
#include "game/home/profile/HeroTrophyViews.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/model/guilds/Guilds.h"

namespace Zemlo {

TYPE(TitlesTooltip, Component) {
  Field("_texts", &TitlesTooltip::_texts);
  Field("_switches", &TitlesTooltip::_switches);
  Field("_isShown", &TitlesTooltip::_isShown);
  Handler("Hide", &TitlesTooltip::Hide);
}
TYPE(GuildDetailsTooltip, TitlesTooltip) {}
TYPE(IndividualDetailsTooltip, TitlesTooltip) {}
TYPE(SeasonHistorySlot, Component) {
  Field("_guildBanner", &SeasonHistorySlot::_guildBanner);
  Field("_guildName", &SeasonHistorySlot::_guildName);
  Field("_wonLines", &SeasonHistorySlot::_wonLines);
  Field("_wonBattles", &SeasonHistorySlot::_wonBattles);
  Field("_seasons", &SeasonHistorySlot::_seasons);
  Field("_bosses", &SeasonHistorySlot::_bosses);
  Field("_tanks", &SeasonHistorySlot::_tanks);
  Field("_playerTrophy", &SeasonHistorySlot::_playerTrophy).Optional();
  Field("_goldRush", &SeasonHistorySlot::_goldRush).Optional();
  Field("_chestRush", &SeasonHistorySlot::_chestRush).Optional();
  Field("_individual", &SeasonHistorySlot::_individual).Optional();
  Field("_wonLinesSwitch", &SeasonHistorySlot::_wonLinesSwitch);
  Field("_wonBattlesSwitch", &SeasonHistorySlot::_wonBattlesSwitch);
  Field("_seasonsSwitch", &SeasonHistorySlot::_seasonsSwitch);
  Field("_bossesSwitch", &SeasonHistorySlot::_bossesSwitch);
  Field("_tanksSwitch", &SeasonHistorySlot::_tanksSwitch);
  Field("_playerTrophySwitch", &SeasonHistorySlot::_playerTrophySwitch).Optional();
  Field("_goldRushSwitch", &SeasonHistorySlot::_goldRushSwitch).Optional();
  Field("_chestRushSwitch", &SeasonHistorySlot::_chestRushSwitch).Optional();
  Field("_individualSwitch", &SeasonHistorySlot::_individualSwitch).Optional();
  // A template may leave out either tooltip, which is why the two handlers test them before use.
  Field("_guildTooltip", &SeasonHistorySlot::_guildTooltip).Optional();
  Field("_individualTooltip", &SeasonHistorySlot::_individualTooltip).Optional();
  Handler("ShowGuildTooltip", &SeasonHistorySlot::ShowGuildTooltip);
  Handler("ShowIndividualTooltip", &SeasonHistorySlot::ShowIndividualTooltip);
}
TYPE(SeasonHistorySlots, Component) {
  Field("_seasonNo", &SeasonHistorySlots::_seasonNo);
  Field("_divisionIcon", &SeasonHistorySlots::_divisionIcon).Optional();
  Field("_slots", &SeasonHistorySlots::_slots).ListOf<SeasonHistorySlot>();
  Field("_trophies", &SeasonHistorySlots::_trophies).Optional();
}

void TitlesTooltip::ShowCounts(const std::vector<std::int64_t>& counts) {
  // The shortest of the three lists sets the number of entries, so a template with fewer texts or
  // switches loses the last counts instead of causing a read past the end. Three counts with three
  // texts and two switches show only the first two counts.
  const std::size_t shown = std::min({counts.size(), _texts.size(), _switches.size()});
  for (std::size_t index = 0; index < shown; ++index) ShowTotal(_texts[index], _switches[index], counts[index]);
  _isShown->SetState(true);
}

void TitlesTooltip::Hide() {
  _isShown->SetState(false);
}

void SeasonHistorySlot::Setup(const PlayerHistoryStats* stats) {
  // Drops the totals of an earlier Setup. Otherwise a null record would leave the old numbers on
  // the slot and in its tooltips.
  _totals = {};
  if (stats != nullptr) _totals.Add(*stats);
  // A null record looks up guild 0. If no guild is found, the banner gets id 0 and the name an
  // empty text, so the name of a former guild doesn't stay on the slot.
  const auto guild = FindGuild(stats != nullptr ? stats->GuildId.Value() : 0);
  _guildBanner->Setup(guild ? guild->Id : 0, /*showCap=*/true, /*joinEnabled=*/false);
  _guildName->SetText(guild ? guild->Name.Value() : "");
  ShowTotal(_wonLines, _wonLinesSwitch, _totals.WonLines);
  ShowTotal(_wonBattles, _wonBattlesSwitch, _totals.WonBattles);
  ShowTotal(_bosses, _bossesSwitch, _totals.Bosses);
  ShowTotal(_tanks, _tanksSwitch, _totals.Tanks);
  // The same value decides in ShowGuildTooltip whether there is anything to break down.
  ShowTotal(_seasons, _seasonsSwitch, _totals.GuildTitles());
  ShowTotal(_playerTrophy, _playerTrophySwitch, _totals.SeasonPasses);
  ShowTotal(_goldRush, _goldRushSwitch, _totals.GoldRushes);
  ShowTotal(_chestRush, _chestRushSwitch, _totals.ChestRushes);
  ShowTotal(_individual, _individualSwitch, _totals.PlayerTitles());
}

void SeasonHistorySlot::ShowGuildTooltip() {
  // Without titles the request is ignored, so the player never sees a breakdown made only of
  // zeros.
  if (!_guildTooltip || _totals.GuildTitles() == 0) return;
  _guildTooltip->Show(_totals.GuildSeasons, _totals.LocalTournaments, _totals.GlobalTournaments);
}

void SeasonHistorySlot::ShowIndividualTooltip() {
  // PlayerTitles() is also the number Setup puts on the slot as _individual, so the tooltip opens
  // only if that number isn't 0.
  if (!_individualTooltip || _totals.PlayerTitles() == 0) return;
  _individualTooltip->Show(_totals.SeasonPasses, _totals.GoldRushes, _totals.ChestRushes);
}

void SeasonHistorySlots::Setup(std::int64_t playerId, const PlayerHistory::Season& history) {
  // Season and division are read from the first record alone, so the list should hold records of a
  // single season. An empty list gives 0 for both and still runs through the steps below, which
  // replaces what was shown before.
  const std::int32_t season = history.empty() ? 0 : history.front()->Season.Value();
  const std::int32_t division = history.empty() ? 0 : history.front()->Division.Value();
  _seasonNo->SetText(season);
  if (_divisionIcon) {
    _divisionIcon->LoadAssetAsync(GameServices::StaticData()->DivisionSettings->GetIconId(division));
  }
  // The slot gets a plain pointer for the length of the call. It takes what it needs into its
  // totals and doesn't keep the pointer.
  _slots->RebuildSlots<SeasonHistorySlot>(history,
                                          [](SeasonHistorySlot& slot, const auto& stats) { slot.Setup(stats.get()); });
  if (_trophies) _trophies->Setup(playerId, season);
}

}  // namespace Zemlo
