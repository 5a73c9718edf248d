/*
 * Shows a hero's past results in two ways: season by season, and as totals over all seasons. Both
 * views take the history from FindHistory and rebuild everything they show in Refresh, so nothing
 * is carried over from the hero shown before. A missing history is kept apart from an empty one:
 * the list has a state for each, and the totals show a dash instead of a number. The totals stay
 * in a field after Refresh, because the tooltip handlers consult them later.
 */
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/home/profile/CareerTotals.h"
#include "game/home/profile/HeroHistoryCollectable.h"
#include "game/home/profile/SeasonHistorySlots.h"
#include "game/shell/utils/TextSetterExtensions.h"

namespace Zemlo {

// Lists the hero's seasons, the latest first.
class HeroHistoryView : public HeroHistoryCollectable {
 public:
  enum class HistoryState { Loading, Empty, Ok };

 private:
  friend struct HeroHistoryViewType;

  // Fetches the history once, so the list and the state switch describe the same data.
  void Refresh() override {
    const auto history = FindHistory();
    // A missing history gives an empty list, which clears the slots of the previous hero while the
    // new data is on its way.
    const std::vector<PlayerHistory::Season> seasons =
        history ? history->GetHistoryBySeason() : std::vector<PlayerHistory::Season>();
    // The slots are optional in the template; the state switch below is not and is used unchecked.
    if (_slots) {
      _slots->RebuildSlots<SeasonHistorySlots>(
          seasons, [&](SeasonHistorySlots& slot, const auto& item) { slot.Setup(PlayerId(), item); });
    }
    using enum HistoryState;
    // The missing history must be tested first, since the season list is empty in that case too
    // and would be reported as Empty.
    _stateSwitch->SetState(!history ? Loading : seasons.empty() ? Empty : Ok);
  }

  Ref<Slots> _slots;
  Ref<MultiSwitch> _stateSwitch;
};

TYPE(HeroHistoryView, HeroHistoryCollectable) {
  Field("_slots", &HeroHistoryView::_slots).Optional().ListOf<SeasonHistorySlots>();
  Field("_stateSwitch", &HeroHistoryView::_stateSwitch);
}

// What the hero has won in all seasons.
class HeroTrophiesStatsView : public HeroHistoryCollectable {
  friend struct HeroTrophiesStatsViewType;

  // Both tooltips start closed each time the view is enabled, whatever the totals are, because
  // false never passes the tests in the two handlers.
  void OnEnable() override {
    HeroHistoryCollectable::OnEnable();
    SwitchIndividualTooltip(false);
    SwitchGuildTooltip(false);
  }

  void Refresh() override {
    // Add accumulates, so without this reset a second Refresh would count the same seasons again:
    // 5 battles would become 10.
    _totals = {};
    const auto history = FindHistory();
    if (history) {
      for (const auto& stats : history->Value()) {
        // The history may hold null entries, which add nothing.
        if (stats) _totals.Add(*stats);
      }
    }
    const auto show = [&](const Ref<TextSetter>& text, const Ref<MultiSwitch>& isAny, std::int64_t total) {
      ShowTotal(text, isAny, total);
      // Has to follow ShowTotal, which would otherwise write the 0 of the freshly reset totals
      // over the dash.
      if (!history) SafeSetText(text, "–");  // 0 would look like a result
    };
    show(_wonLines, _wonLinesSwitch, _totals.WonLines);
    show(_wonBattles, _wonBattlesSwitch, _totals.WonBattles);
    show(_bosses, _bossesSwitch, _totals.Bosses);
    show(_tanks, _tanksSwitch, _totals.Tanks);
    show(_wonSeasonPass, _wonSeasonPassSwitch, _totals.SeasonPasses);
    show(_wonGoldRush, _wonGoldRushSwitch, _totals.GoldRushes);
    show(_wonChestRush, _wonChestRushSwitch, _totals.ChestRushes);
    show(_guildSeasonWon, _guildSeasonWonSwitch, _totals.GuildSeasons);
    show(_globalTournamentWon, _globalTournamentWonSwitch, _totals.GlobalTournaments);
    show(_localTournamentWon, _localTournamentWonSwitch, _totals.LocalTournaments);
    // These two counts are computed from the totals rather than read from a field. They are the
    // same ones that decide below whether a tooltip may open.
    show(_seasons, _seasonsSwitch, _totals.GuildTitles());
    show(_playerTrophies, _playerTrophiesSwitch, _totals.PlayerTitles());
  }

  // There is nothing to explain without titles.
  void SwitchIndividualTooltip(bool isShown) {
    SetStateSafe(_individualTooltipSwitch, isShown && _totals.PlayerTitles() > 0);
  }
  // Same rule as for the individual tooltip, but it depends on the guild titles: with 0 of them a
  // request to show it leaves it closed.
  void SwitchGuildTooltip(bool isShown) { SetStateSafe(_guildTooltipSwitch, isShown && _totals.GuildTitles() > 0); }

  Ref<TextSetter> _wonLines, _wonBattles, _bosses, _tanks, _seasons, _playerTrophies;
  Ref<TextSetter> _wonSeasonPass, _wonGoldRush, _wonChestRush;
  Ref<TextSetter> _guildSeasonWon, _globalTournamentWon, _localTournamentWon;
  Ref<MultiSwitch> _wonLinesSwitch, _wonBattlesSwitch, _bossesSwitch, _tanksSwitch, _seasonsSwitch;
  Ref<MultiSwitch> _playerTrophiesSwitch, _wonSeasonPassSwitch, _wonGoldRushSwitch, _wonChestRushSwitch;
  Ref<MultiSwitch> _guildSeasonWonSwitch, _globalTournamentWonSwitch, _localTournamentWonSwitch;
  Ref<MultiSwitch> _individualTooltipSwitch;
  Ref<MultiSwitch> _guildTooltipSwitch;

  // Filled by Refresh and read by the tooltip handlers between refreshes.
  CareerTotals _totals;
};

TYPE(HeroTrophiesStatsView, HeroHistoryCollectable) {
  Field("_wonLines", &HeroTrophiesStatsView::_wonLines);
  Field("_wonLinesSwitch", &HeroTrophiesStatsView::_wonLinesSwitch);
  Field("_wonBattles", &HeroTrophiesStatsView::_wonBattles);
  Field("_wonBattlesSwitch", &HeroTrophiesStatsView::_wonBattlesSwitch);
  Field("_bosses", &HeroTrophiesStatsView::_bosses);
  Field("_bossesSwitch", &HeroTrophiesStatsView::_bossesSwitch);
  Field("_tanks", &HeroTrophiesStatsView::_tanks);
  Field("_tanksSwitch", &HeroTrophiesStatsView::_tanksSwitch);
  Field("_seasons", &HeroTrophiesStatsView::_seasons);
  Field("_seasonsSwitch", &HeroTrophiesStatsView::_seasonsSwitch);
  Field("_playerTrophies", &HeroTrophiesStatsView::_playerTrophies);
  Field("_playerTrophiesSwitch", &HeroTrophiesStatsView::_playerTrophiesSwitch);
  // From here on a template may leave the parts out, so Refresh and the tooltip handlers must
  // reach them through helpers that accept a missing part.
  Field("_wonSeasonPass", &HeroTrophiesStatsView::_wonSeasonPass).Optional();
  Field("_wonSeasonPassSwitch", &HeroTrophiesStatsView::_wonSeasonPassSwitch).Optional();
  Field("_wonGoldRush", &HeroTrophiesStatsView::_wonGoldRush).Optional();
  Field("_wonGoldRushSwitch", &HeroTrophiesStatsView::_wonGoldRushSwitch).Optional();
  Field("_wonChestRush", &HeroTrophiesStatsView::_wonChestRush).Optional();
  Field("_wonChestRushSwitch", &HeroTrophiesStatsView::_wonChestRushSwitch).Optional();
  Field("_guildSeasonWon", &HeroTrophiesStatsView::_guildSeasonWon).Optional();
  Field("_guildSeasonWonSwitch", &HeroTrophiesStatsView::_guildSeasonWonSwitch).Optional();
  Field("_globalTournamentWon", &HeroTrophiesStatsView::_globalTournamentWon).Optional();
  Field("_globalTournamentWonSwitch", &HeroTrophiesStatsView::_globalTournamentWonSwitch).Optional();
  Field("_localTournamentWon", &HeroTrophiesStatsView::_localTournamentWon).Optional();
  Field("_localTournamentWonSwitch", &HeroTrophiesStatsView::_localTournamentWonSwitch).Optional();
  Field("_individualTooltipSwitch", &HeroTrophiesStatsView::_individualTooltipSwitch).Optional();
  Field("_guildTooltipSwitch", &HeroTrophiesStatsView::_guildTooltipSwitch).Optional();
  Handler("SwitchIndividualTooltip", &HeroTrophiesStatsView::SwitchIndividualTooltip);
  Handler("SwitchGuildTooltip", &HeroTrophiesStatsView::SwitchGuildTooltip);
}

}  // namespace Zemlo
