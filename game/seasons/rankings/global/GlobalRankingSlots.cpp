/*
 * Fills the scrolling lists of the global player and guild rankings and repeats the viewer's own
 * entry at an edge while it is scrolled out of sight. SetupSlots of a derived list stores the
 * ranking, works out the entry count and the own index, and hands both to Rebuild. Rebuild and the
 * grid's callback then draw through the virtual SetupSlot, which reads the stored data, so that
 * data must be in place before Rebuild runs. An own place beyond the ladder gets one extra index
 * at the end, drawn from the viewer's own values.
 */
#include "game/seasons/rankings/global/GlobalRankingSlots.h"

#include <algorithm>

#include "engine/ui/graphic/Image.h"
#include "framework/assets/views/AssetImageLoaderHalvik.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Live.h"
#include "game/model/Root.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/seasons/rankings/PlayerLabels.h"
#include "game/shell/contracts/configs/GuildPreviewPanelConfig.h"
#include "game/shell/guilds/GuildWidgets.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(GlobalRankingSlot, Component) {}
TYPE(GlobalRankingSlots, Component) {
  // The list and both pinned slots are bound as the base type. The derived SetupSlot casts them
  // back, so the objects assigned here have to match the derived list.
  Field("_slots", &GlobalRankingSlots::_slots).ListOf<GlobalRankingSlot>();
  Field("_pinnedSlotTop", &GlobalRankingSlots::_pinnedSlotTop);
  Field("_pinnedSlotBottom", &GlobalRankingSlots::_pinnedSlotBottom);
}
TYPE(PlayersRankingSlot, GlobalRankingSlot) {
  Field("_place", &PlayersRankingSlot::_place);
  Field("_name", &PlayersRankingSlot::_name);
  Field("_countryFlag", &PlayersRankingSlot::_countryFlag);
  Field("_score", &PlayersRankingSlot::_score);
  Field("_avatar", &PlayersRankingSlot::_avatar);
  Field("_isMyPlayer", &PlayersRankingSlot::_isMyPlayer);
  // May be missing, which is why Setup goes through SetStateSafe for this switch and not for the
  // others.
  Field("_placeSwitch", &PlayersRankingSlot::_placeSwitch).Optional();
  Field("_sortTypeSwitch", &PlayersRankingSlot::_sortTypeSwitch);
}
TYPE(PlayersRankingSlots, GlobalRankingSlots) {}
TYPE(GuildsRankingSlot, GlobalRankingSlot) {
  Field("_place", &GuildsRankingSlot::_place);
  Field("_rankingPoints", &GuildsRankingSlot::_rankingPoints);
  Field("_linesWonCount", &GuildsRankingSlot::_linesWonCount);
  Field("_levelGrowth", &GuildsRankingSlot::_levelGrowth);
  Field("_guildPower", &GuildsRankingSlot::_guildPower);
  Field("_guildName", &GuildsRankingSlot::_guildName);
  Field("_divisionIcon", &GuildsRankingSlot::_divisionIcon).Optional();
  Field("_isMyGuild", &GuildsRankingSlot::_isMyGuild);
  Field("_guildBanner", &GuildsRankingSlot::_guildBanner);
  Field("_countryFlag", &GuildsRankingSlot::_countryFlag);
  Field("_joiningAvailable", &GuildsRankingSlot::_joiningAvailable).Optional();
  Field("_placeSwitch", &GuildsRankingSlot::_placeSwitch).Optional();
  Field("_sortTypeSwitch", &GuildsRankingSlot::_sortTypeSwitch);
  Handler("ShowGuild", &GuildsRankingSlot::ShowGuild);
}
TYPE(GuildsRankingSlots, GlobalRankingSlots) {}

namespace {

// Gives the switch state for a place: 1, 2 and 3 map to themselves, everything else, such as 4 or
// an unknown place 0, to state 0.
int MedalOf(std::int64_t place) {
  return place >= 1 && place <= 3 ? static_cast<int>(place) : 0;
}

// Returns the position of the entry with this id, or -1.
template <class TLadder>
int FindEntry(const TLadder& ladder, std::int64_t id) {
  const auto& entries = ladder.Value();
  const auto found = std::ranges::find_if(entries, [&](const auto& entry) { return entry && entry->Id == id; });
  // An id of 0 stands for no player or guild and gives -1 even if an entry carries it. The -1
  // equals GlobalRankingSlots::None, so callers pass the result straight to Rebuild.
  return id == 0 || found == entries.end() ? -1 : static_cast<int>(found - entries.begin());
}

}  // namespace

// --- The list

void GlobalRankingSlots::Rebuild(int count, int ownIndex) {
  // Stored before the grid is set up, because ShowPinnedSlots compares it with the visible range.
  _ownIndex = ownIndex;
  if (ownIndex != None) {
    // Both pinned slots get the same content up front, so scrolling merely toggles their
    // visibility. Without an own index they keep their old content, but ShowPinnedSlots hides
    // them.
    for (const auto& pinned : {_pinnedSlotTop, _pinnedSlotBottom}) SetupSlot(*pinned, ownIndex);
  }
  _slots->ShowingRange.Add(this, &GlobalRankingSlots::OnShowingRange);
  _slots->Setup<GlobalRankingSlot>(count, this, &GlobalRankingSlots::OnSetupSlot);
  // The own index may have changed while the visible range did not, so the pinned slots are
  // updated here without waiting for a range event.
  ShowPinnedSlots();
}

void GlobalRankingSlots::OnSetupSlot(const InfinityGridElement& element) {
  if (auto* slot = element.GetBehaviourAs<GlobalRankingSlot>()) SetupSlot(*slot, element.Index);
}

void GlobalRankingSlots::OnShowingRange(const ShowingRangeEventArg& range) {
  _range = range;
  ShowPinnedSlots();
}

void GlobalRankingSlots::ShowPinnedSlots() {
  // Both slots stay hidden without an own index or while the range has a negative minimum. With
  // own index 40, a range of 10 to 19 shows the bottom slot, 50 to 59 the top one, and 35 to 44
  // neither, since the entry itself is in view.
  const bool isKnown = _ownIndex != None && _range.Min >= 0;
  _pinnedSlotTop->Host().SetActive(isKnown && _ownIndex < _range.Min);
  _pinnedSlotBottom->Host().SetActive(isKnown && _ownIndex > _range.Max);
}

void GlobalRankingSlots::ScrollToTop() {
  if (auto* scroll = _slots->Host().GetComponentInParent<ScrollRectEx>()) scroll->SetNormalizedPosition({0, 1});
}

// --- Players

void PlayersRankingSlots::SetupSlots(std::shared_ptr<PlayersRankingData> ranking, PlayersRankingSortingType sorting) {
  _ranking = std::move(ranking);
  _sorting = sorting;
  const bool hasLadder = _ranking && _ranking->Ladder;
  const int count = hasLadder ? static_cast<int>(_ranking->Ladder->Value().size()) : 0;
  // A missing ladder counts as 0 entries, so any positive own position is below it. With 100
  // entries and position 250, the list gets 101 slots and own index 100. A position inside the
  // ladder is looked up by player id instead, and gives None if the id is not listed.
  const bool isBelow = _ranking && _ranking->My && _ranking->My->Position > count;
  if (isBelow) {
    Rebuild(count + 1, count);
  } else {
    Rebuild(count, hasLadder ? FindEntry(*_ranking->Ladder, MyPlayerId()) : None);
  }
}

void PlayersRankingSlots::SetupSlot(GlobalRankingSlot& slot, int index) {
  if (!_ranking) return;
  // The cast is to a reference, so a slot of another type throws std::bad_cast rather than being
  // skipped.
  auto& view = dynamic_cast<PlayersRankingSlot&>(slot);
  if (const auto entry = _ranking->Ladder ? _ranking->Ladder->Get(index) : nullptr) {
    // Ladder entries are in order of place, so index 0 is place 1. The place is derived from the
    // index and not read from the entry.
    view.Setup(entry->Id, entry->Score, index + 1, _sorting);
  } else if (_ranking->My) {
    // Reached for the extra index after the ladder. The real position is shown here, e.g. 250 at
    // index 100, not the index plus one.
    view.Setup(MyPlayerId(), _ranking->My->Score, _ranking->My->Position, _sorting);
  }
}

void PlayersRankingSlot::Setup(std::int64_t id, std::int64_t score, std::int64_t position,
                               PlayersRankingSortingType sortType) {
  _place->SetText(position);
  _score->SetText(score);
  _avatar->Setup(UserAvatarConfig(id, /*showLevel=*/true, /*showOnline=*/false, /*showCountryFlag=*/false));
  ShowNameAndCountry(id, _name, _countryFlag);
  // The check for 0 keeps an entry without an id from being marked as one's own when the player's
  // id is 0 too.
  _isMyPlayer->SetState(id != 0 && id == MyPlayerId());
  SetStateSafe(_placeSwitch, MedalOf(position));
  _sortTypeSwitch->SetState(sortType);
}

// --- Guilds

void GuildsRankingSlots::SetupSlots(std::shared_ptr<GuildsRanking> ranking, std::int32_t myPlace,
                                    GuildsRankingSortingType sorting) {
  _ranking = std::move(ranking);
  _myPlace = myPlace;
  _sorting = sorting;
  const int count = _ranking ? static_cast<int>(_ranking->Value().size()) : 0;
  // With 50 listed guilds and place 73, the list gets 51 slots and own index 50, and SetupSlot
  // shows 73 there. Place 0, meaning unknown, is never greater than the count, so the guild is
  // then searched for in the ladder.
  if (myPlace > count) {
    Rebuild(count + 1, count);
  } else {
    Rebuild(count, _ranking ? FindEntry(*_ranking, MyGuildId()) : None);
  }
}

void GuildsRankingSlots::SetupSlot(GlobalRankingSlot& slot, int index) {
  auto& view = dynamic_cast<GuildsRankingSlot&>(slot);
  if (const auto entry = _ranking ? _ranking->Array::Get(index) : nullptr) {
    // WonLines and LevelGrowthPercent both read the entry's second value: an entry sent as [7,
    // 500, 12] gives a score of 500 and 12 for each of the others. The sorting passed along tells
    // the slot which ladder the numbers come from.
    view.Setup(entry->Id, index + 1, {entry->Score(), entry->WonLines(), entry->LevelGrowthPercent()}, _sorting);
    return;
  }
  GuildsRankingSlot::Values mine;
  // The own guild's values are read from the live data at drawing time, while its place was fixed
  // in SetupSlots. If the statistics are missing, the values stay at 0.
  const auto rankings = RankingsDataProvider::Guilds();
  if (rankings && rankings->CurrentGuild && rankings->CurrentGuild->Ranking) {
    const auto& stats = *rankings->CurrentGuild->Ranking;
    mine = {stats.Score, stats.WonLines, stats.LvlGrowthPct};
  }
  view.Setup(MyGuildId(), _myPlace, mine, _sorting);
}

void GuildsRankingSlot::Setup(std::int64_t guildId, std::int32_t guildPlace, const Values& values,
                              GuildsRankingSortingType sortType) {
  _guildId = guildId;
  _place->SetText(guildPlace);
  _rankingPoints->SetText(values.Score);
  _linesWonCount->SetText(values.WonLines);
  _levelGrowth->SetText(values.LevelGrowthPercent);
  _isMyGuild->SetState(guildId != 0 && guildId == MyGuildId());
  SetStateSafe(_placeSwitch, MedalOf(guildPlace));
  _sortTypeSwitch->SetState(sortType);

  // The ranking carries only ids and values, so name, power, division and flag come from the
  // guild's own data. If that is not found, the name is empty and the power 0.
  const auto guild = FindGuild(guildId);
  _guildName->SetText(guild ? guild->Name.Value() : "");
  _guildPower->SetText(guild ? guild->Power.Value() : 0);
  if (_divisionIcon) _divisionIcon->Setup(DivisionIconOf(guild.get()));
  _countryFlag->Setup(guild.get());
  // Without the optional component, joining counts as available. ShowGuild applies the same rule,
  // so keep the two in step.
  _guildBanner->Setup(guildId, /*showCap=*/true, !_joiningAvailable || _joiningAvailable->IsAvailable());
}

void GuildsRankingSlot::ShowGuild() {
  // The id is 0 until Setup has run with a real guild, and there is no guild to preview then.
  if (_guildId == 0) return;
  const bool canJoin = !_joiningAvailable || _joiningAvailable->IsAvailable();
  PanelsManager::Show(PanelType::GuildPreview,
                      std::make_shared<GuildPreviewPanelConfig>(_guildId, canJoin, /*showCap=*/true,
                                                                /*showConfirmationPopup=*/true));
}

}  // namespace Zemlo
