/*
 * Shows the best players and the trophies from a guild's history. Load sends the request, but its
 * answer brings only success or failure: Refresh reads the history itself from the live data, both
 * before and after the answer. Setup then shares the players and trophies out among the views and
 * chooses between loaded, loading and failed. The trophy views take their picture from PictureOf,
 * and the small components at the end fill single parts of a trophy from its property.
 */
#include "game/guilds/panels/view/GuildAchivements.h"

#include "engine/ui/graphic/Label.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/core/util/RomanNumerals.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/config/StaticData.h"
#include "game/config/season/Divisions.h"
#include "game/config/season/StaticSeasons.h"
#include "game/config/season/StaticTrophies.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/player/PlayersCache.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/binding/GuildProperties.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/utils/GameSettingsAccess.h"

namespace Zemlo {

TYPE(GuildHistoryHero, Component) {
  Field("_avatar", &GuildHistoryHero::_avatar);
  Field("_name", &GuildHistoryHero::_name);
  Field("_killed", &GuildHistoryHero::_killed);
  Field("_mvps", &GuildHistoryHero::_mvps);
  Field("_seasons", &GuildHistoryHero::_seasons);
  Field("_showLevel", &GuildHistoryHero::_showLevel);
  Field("_showOnline", &GuildHistoryHero::_showOnline);
}
TYPE(GuildTrophy, Component) {
  Field("_image", &GuildTrophy::_image);
  Field("_seasonNumber", &GuildTrophy::_seasonNumber);
  Field("_division", &GuildTrophy::_division);
  Field("_type", &GuildTrophy::_type);
  Field("_trophy", &GuildTrophy::_trophy);
  Field("_guildId", &GuildTrophy::_guildId);
}
TYPE(GuildAchievementSlot, Component) {
  Field("_image", &GuildAchievementSlot::_image);
  Field("_place", &GuildAchievementSlot::_place);
  Field("_type", &GuildAchievementSlot::_type);
  Field("_noTrophySwitch", &GuildAchievementSlot::_noTrophySwitch);
}
static const SwitchStates guildAchievementSlotType(typeid(GuildAchievementSlot), "_type",
                                                   StatesOf<GuildHistoryTrophyType>());
TYPE(GuildAchivements, Component) {
  Field("_topPlayers", &GuildAchivements::_topPlayers);
  Field("_isEmpty", &GuildAchivements::_isEmpty);
  Field("_trophies", &GuildAchivements::_trophies).ListOf<GuildTrophy>();
  Field("_loading", &GuildAchivements::_loading);
  Handler("Retry", &GuildAchivements::Retry);
}

namespace {

// Tries the most exact source first: the trophy's own id, or, without one and with the setting on,
// its division and place. If that finds nothing, the season's picture serves, and 0 means that
// there is none. An id that is not found goes straight to the season, without a try by division.
std::uint64_t PictureOf(const GuildHistoryTrophy& trophy) {
  const StaticData* data = GameServices::StaticData();
  std::shared_ptr<StaticTrophy> found;
  if (trophy.StaticId.Value() > 0) {
    found = data->StaticTrophies->Get(trophy.StaticId.Value());
  } else if (IsSettingOn(&StaticGameSettings::ShowNewTrophies)) {
    found = data->StaticTrophies->Get(trophy.DivisionNo.Value(), trophy.Place.Value());
  }
  if (found) return found->AssetId;
  const auto season = data->StaticSeasons->Get(trophy.SeasonNo);
  return season ? season->GuildTrophyAssetId : 0;
}

}  // namespace

// Keeps both values, since Refresh runs again whenever players or guilds change and the name may
// become known only then.
void GuildHistoryHero::Setup(std::int64_t guildId, const std::shared_ptr<GuildHistoryTopPlayer>& playerHistory) {
  _guildId = guildId;
  _playerHistory = playerHistory;
  Refresh();
}

void GuildHistoryHero::Refresh() {
  // Stands in for a missing history, so that the lines below need no null checks.
  const GuildHistoryTopPlayer unknown;
  const GuildHistoryTopPlayer& history = _playerHistory ? *_playerHistory : unknown;
  const std::int64_t id = history.Id.Value();
  const auto player = FindPlayerInfo(id);
  const auto guild = FindGuild(_guildId);
  const auto member = guild ? GetOrDefault(guild->Members, id) : nullptr;
  _avatar->Setup(UserAvatarConfig(id, _showLevel, _showOnline));
  // The guild's member list comes first, then the player info. The name stays empty until one of
  // them has the player.
  _name->SetText(member ? member->Name() : player ? player->Name() : "");
  _killed->SetText(history.Killed.Value());
  _mvps->SetText(history.Mvps.Value());
  _seasons->SetText(history.Seasons.Value());
}

// A null trophy shows as a season trophy with number 0, no division and picture 0.
void GuildTrophy::Setup(std::int64_t guildId, const std::shared_ptr<GuildHistoryTrophy>& trophy) {
  _guildId->SetValue(guildId);
  _trophy->SetValue(trophy);
  _trophy->Refresh();  // another guild's trophy may have the same position
  _type->SetState(trophy ? trophy->Type.Value() : GuildHistoryTrophyType::Season);
  _seasonNumber->SetText(trophy ? trophy->SeasonNo : 0);
  const std::int32_t division = trophy ? trophy->DivisionNo.Value() : 0;
  // Roman numerals have no zero, so division 0 gives an empty text; division 4 gives IV.
  _division->SetText(division > 0 ? RomanNumerals::ToRoman(static_cast<std::uint32_t>(division)) : "");
  _image->LoadAssetAsync(trophy ? PictureOf(*trophy) : 0);
}

void GuildAchievementSlot::Setup(const std::shared_ptr<GuildHistoryTrophy>& trophy) {
  _noTrophySwitch->SetState(!trophy);
  // The other widgets keep their old content, and the switch above tells that there is no trophy.
  if (!trophy) return;
  _image->LoadAssetAsync(PictureOf(*trophy));
  // Third place gives #3; a place that was not sent leaves the bare sign.
  _place->SetText(trophy->Place.IsSent() ? Format("#{0}", trophy->Place.Value()) : "#");
  if (trophy->Type.IsSent()) _type->SetState(trophy->Type.Value());
}

void GuildAchivements::Load(std::int64_t guildId) {
  _guildId = guildId;
  // Cleared before Refresh, so that a retry shows loading again instead of the last failure.
  _isMissing = false;
  Refresh();
  const auto onAnswer = [this, guildId](bool isSuccess) {
    // If guild 9 is loaded while the request for guild 7 is under way, the answer for 7 must not
    // mark 9 as failed.
    if (guildId != _guildId) return;
    _isMissing = !isSuccess;
    Refresh();
  };
  GameServices::Game()->GuildActions->GetGuildFullInfo(guildId, WhileAlive(this, onAnswer));
}

void GuildAchivements::Refresh() {
  // The temporary pointer lives until Setup returns, so the raw one stays valid during the call.
  Setup(GetOrDefault(Live().GuildsHistory, _guildId).get());
}

void GuildAchivements::Setup(const GuildHistory* history) {
  std::vector<std::shared_ptr<GuildHistoryTopPlayer>> players;
  if (history != nullptr && history->TopPlayers) players = history->TopPlayers->Value();
  // Must come before the sort, which reads through each pointer.
  std::erase(players, nullptr);
  // A missing value comes before any other.
  std::ranges::stable_sort(players, {}, [](const auto& player) {
    return std::tuple(player->Killed.IsSent(), player->Killed.Value(), player->Mvps.IsSent(), player->Mvps.Value());
  });
  std::size_t next = 0;
  // Each view takes the next player, and an empty place in the list uses none up. With 2 players
  // and 3 views, the third gets null and is hidden.
  for (const auto& view : _topPlayers) {
    if (!view) continue;
    const auto player = next < players.size() ? players[next++] : nullptr;
    view->Setup(_guildId, player);
    view->Host().SetActive(player != nullptr);
  }

  // Null means that the trophies are not known yet, which differs from a known but empty list.
  const auto* trophies = history != nullptr && history->Trophies ? &history->Trophies->Value() : nullptr;
  _trophies->RebuildSlots<GuildTrophy>(
      trophies != nullptr ? static_cast<int>(trophies->size()) : 0,
      [&](GuildTrophy& slot, int index) { slot.Setup(_guildId, (*trophies)[static_cast<std::size_t>(index)]); });
  _isEmpty->SetState(trophies != nullptr && trophies->empty());
  // Known trophies win over a failed request, so older data stays on screen after a failure.
  _loading->SetState(trophies != nullptr ? State::Loaded : _isMissing ? State::Failed : State::Loading);
}

// --- Parts of a trophy's view

class GuildTrophyDivisionIcon : public Collectable {
  friend struct GuildTrophyDivisionIconType;

  // Without a property or a trophy, the icon is that of division 0.
  void OnPropertyChanged(Ref<GuildHistoryTrophyProperty> property) {
    const auto trophy = property ? property->Value() : nullptr;
    const std::int32_t division = trophy ? trophy->DivisionNo.Value() : 0;
    _image->LoadAssetAsync(GameServices::StaticData()->DivisionSettings->GetIconId(division));
  }

  Ref<AssetImage> _image;
};
TYPE(GuildTrophyDivisionIcon, Collectable) {
  Field("_image", &GuildTrophyDivisionIcon::_image);
  Handler("OnPropertyChanged", &GuildTrophyDivisionIcon::OnPropertyChanged);
}

class GuildTrophyPlace : public Collectable {
  friend struct GuildTrophyPlaceType;

  // Shows place 0 without a property or a trophy.
  void OnPropertyChanged(Ref<GuildHistoryTrophyProperty> property) {
    const auto trophy = property ? property->Value() : nullptr;
    _place->SetText(trophy ? trophy->Place.Value() : 0);
  }

  Ref<TextSetter> _place;
};
TYPE(GuildTrophyPlace, Collectable) {
  Field("_place", &GuildTrophyPlace::_place);
  Handler("OnPropertyChanged", &GuildTrophyPlace::OnPropertyChanged);
}

}  // namespace Zemlo
