/*
 * Shows the past seasons of the player's guild with the trophies won in them. MyGuildSeasons asks
 * for the guild's full info, then groups the trophies of the history by season and hands them on
 * with the divisions. SeasonAchievementsSlots makes a row for each division record and picks the
 * template by whether that season has trophies. A trophy from a season without a division record
 * is therefore not shown.
 */
#include "game/seasons/season/league/SeasonAchievements.h"

#include <algorithm>

#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "game/config/StaticData.h"
#include "game/config/season/Divisions.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/guilds/panels/view/GuildAchivements.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"

namespace Zemlo {

TYPE(SeasonAchievementsSlotBase, Component) {
  Field("_seasonNo", &SeasonAchievementsSlotBase::_seasonNo);
  Field("_divisionIcon", &SeasonAchievementsSlotBase::_divisionIcon);
}
TYPE(SeasonAchievementsEmptySlot, SeasonAchievementsSlotBase) {}
TYPE(SeasonAchievementsSlot, SeasonAchievementsSlotBase) {
  Field("_seasonTrophy", &SeasonAchievementsSlot::_seasonTrophy);
  Field("_zoneTrophy", &SeasonAchievementsSlot::_zoneTrophy);
  Field("_globalTrophy", &SeasonAchievementsSlot::_globalTrophy);
}
TYPE(SeasonAchievementsSlots, SlotsWithDifferentTemplates) {
  Field("_slot", &SeasonAchievementsSlots::_slot);
  Field("_emptySlot", &SeasonAchievementsSlots::_emptySlot);
}
TYPE(MyGuildSeasons, Component) {
  Field("_seasons", &MyGuildSeasons::_seasons);
  Field("_hasSeasons", &MyGuildSeasons::_hasSeasons).Optional();
}

namespace {

// A season without trophies gives an empty list, which the caller also uses to choose the
// template.
GuildTrophies TrophiesOf(const std::map<std::int32_t, GuildTrophies>& trophiesBySeason, std::int32_t season) {
  const auto found = trophiesBySeason.find(season);
  return found == trophiesBySeason.end() ? GuildTrophies() : found->second;
}

}  // namespace

// The trophies go unused here. They are a parameter so that the list can set up both kinds of row
// through one virtual call.
void SeasonAchievementsSlotBase::Setup(std::int32_t seasonNo, std::int32_t divisionNo, const GuildTrophies&) {
  _seasonNo->SetText(seasonNo);
  _divisionIcon->LoadAssetAsync(GameServices::StaticData()->DivisionSettings->GetIconId(divisionNo));
}

void SeasonAchievementsSlot::Setup(std::int32_t seasonNo, std::int32_t divisionNo, const GuildTrophies& trophies) {
  SeasonAchievementsSlotBase::Setup(seasonNo, divisionNo, trophies);
  const auto show = [&](GuildAchievementSlot& slot, GuildHistoryTrophyType type) {
    // Takes the first trophy of the type, or null if there is none. The entries are read without a
    // test, so the list must hold no nulls; MyGuildSeasons::Refresh leaves them out.
    const auto won = std::ranges::find_if(trophies, [&](const auto& trophy) { return trophy->Type.Value() == type; });
    slot.Setup(won == trophies.end() ? nullptr : *won);
  };
  show(*_seasonTrophy, GuildHistoryTrophyType::Season);
  show(*_zoneTrophy, GuildHistoryTrophyType::Zone);
  show(*_globalTrophy, GuildHistoryTrophyType::Global);
}

void SeasonAchievementsSlots::Setup(const std::map<std::int32_t, GuildTrophies>& trophiesBySeason,
                                    const Divisions& divisions) {
  // Divisions must hold no nulls either, as the entries are dereferenced directly.
  const auto seasonAt = [&](int index) { return divisions[static_cast<std::size_t>(index)]->SeasonNo.Value(); };
  RebuildSlots<SeasonAchievementsSlotBase>(
      static_cast<int>(divisions.size()),
      [&](SeasonAchievementsSlotBase& slot, int index) {
        slot.Setup(seasonAt(index), divisions[static_cast<std::size_t>(index)]->DivisionNo.Value(),
                   TrophiesOf(trophiesBySeason, seasonAt(index)));
      },
      [&](int index) { return (TrophiesOf(trophiesBySeason, seasonAt(index)).empty() ? _emptySlot : _slot).Get(); });
}

void MyGuildSeasons::OnEnable() {
  const auto guild = FindMyGuild();
  // The reply is not awaited. What is already known can be shown first, and a change of
  // GuildsHistory brings another Refresh. A player without a guild sends no request.
  if (guild) GameServices::Game()->GuildActions->GetGuildFullInfo(guild->Id);
  RefreshedOn::OnEnable();
}

void MyGuildSeasons::Refresh() {
  const auto history = GetOrDefault(Live().GuildsHistory, MyGuildId());
  std::map<std::int32_t, GuildTrophies> trophies;
  if (history && history->Trophies) {
    for (const auto& trophy : history->Trophies->Value()) {
      if (trophy) trophies[trophy->SeasonNo].push_back(trophy);
    }
  }
  // This is a copy, so removing the null entries does not touch the model.
  auto divisions = history && history->Divisions ? history->Divisions->Value() : SeasonAchievementsSlots::Divisions();
  std::erase(divisions, nullptr);
  _seasons->Setup(trophies, divisions);
  // Divisions alone decide this: a guild with seasons but no trophies still counts as having
  // seasons.
  SetStateSafe(_hasSeasons, !divisions.empty());
}

}  // namespace Zemlo
