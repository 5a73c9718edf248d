/*
 * Decides who counts as online and turns a last-seen time into text and a colour state. IsOnline
 * tries the live sources first and then the timestamps kept on guild members and player records;
 * the two counters run it over a guild or a battle team. An OnlinePlayers event refreshes those
 * timestamps, and a Guilds event empties the cache of member lookups. The time indicator works
 * apart from this and shows just what its Setup is given.
 */
#include "game/shell/identity/OnlineMarkers.h"

#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TimeFormatter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameSettings.h"
#include "game/model/DataProvider.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/battle/BattleLines.h"
#include "game/model/guilds/GuildMembers.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"
#include "game/model/session/Answers.h"

namespace Zemlo {

TYPE(OnlineMarkers, Component) {}
TYPE(LastOnlineTimeIndicator, Component) {
  Field("_text", &LastOnlineTimeIndicator::_text);
  Field("_colorSwitch", &LastOnlineTimeIndicator::_colorSwitch).Optional();
  Field("_timeThresholds", &LastOnlineTimeIndicator::_timeThresholds);
}

namespace {

// Without a registered GameSettings service, the default of a freshly built GameSettings applies,
// so callers get a delay in either case.
std::int64_t OnlineDelay() {
  const auto* settings = FindService<GameSettings>();
  return settings != nullptr ? settings->OnlineLastTimestampDelaySec : GameSettings().OnlineLastTimestampDelaySec;
}

}  // namespace

void OnlineMarkers::Awake() {
  if (!Services::Initialized()) return;
  Services::Core()->AddSceneService<OnlineMarkers>(this);
  GameServices::Subscribe<Guilds>(this);
  GameServices::Subscribe<OnlinePlayers>(this);
}

// Ids below 1 are offline without a lookup. The local player is online without further checks; for
// others, one positive source is enough, and the timestamp checks run only after the live list has
// said no.
bool OnlineMarkers::IsOnline(std::int64_t playerId) {
  if (playerId < 1) return false;
  const Root& root = Live();
  if (root.Player && root.Player->GetId() == playerId) return true;
  if (root.OnlinePlayers && root.OnlinePlayers->IsOnline(playerId)) return true;
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  const std::int64_t delay = OnlineDelay();
  const auto& member = GetGuildMember(playerId);
  if (member && member->IsOnline(now, delay)) return true;
  const auto player = GetOrDefault(root.PlayersInfo, playerId);
  return player && player->IsOnline(now, delay);
}

// Misses are remembered too: an unknown player gets a null entry, which is not looked up again
// until a Guilds event clears the map. The returned reference points into that map, so it must not
// be held across the clear.
const std::shared_ptr<GuildMember>& OnlineMarkers::GetGuildMember(std::int64_t playerId) {
  const auto [entry, isNew] = _cachedGuildMembers.try_emplace(playerId);
  const auto& guilds = Live().Guilds;
  if (isNew && guilds) entry->second = guilds->FindGuildMember(playerId);
  return entry->second;
}

void OnlineMarkers::OnEvent(OnlinePlayers& online) {
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  for (const std::int64_t id : online.Value()) {
    // A player may have a record in PlayersInfo, in a guild, in both or in neither. IsOnline reads
    // them separately, so both are stamped with the same time.
    if (const auto player = GetOrDefault(Live().PlayersInfo, id)) player->SetOnlineTimestamp(now);
    if (const auto& member = GetGuildMember(id)) member->SetOnlineTimestamp(now);
  }
}

std::int32_t OnlineMarkers::GuildOnlineCounter(std::int64_t guildId) {
  const auto guild = GetOrDefault(Live().Guilds, guildId);
  if (!guild || !guild->Members) return 0;
  const auto isOnline = [this](const auto& member) { return IsOnline(member.first); };
  return static_cast<std::int32_t>(std::ranges::count_if(guild->Members->Value(), isOnline));
}

std::int32_t OnlineMarkers::BattleOnlineCounter(std::int64_t battleId, std::int32_t teamNo) {
  const auto battle = GetOrDefault(Live().BattleLog, battleId);
  BattleActionsBase* actions = battle ? battle->Actions() : nullptr;
  if (actions == nullptr) return 0;
  const auto teams = actions->GetTeams();
  // A null fighter counts as offline.
  const auto isOnline = [this](const auto& fighter) { return fighter && IsOnline(fighter->GetId()); };
  // Any teamNo other than 1 selects the second team.
  return static_cast<std::int32_t>(std::ranges::count_if(teamNo == 1 ? teams.Team1 : teams.Team2, isOnline));
}

void LastOnlineTimeIndicator::Setup(std::optional<std::int64_t> timestamp) {
  if (!timestamp) {
    _text->SetText("");
    return;
  }
  _text->SetText(
      TimeFormatter::TimeTillNow(*timestamp, GameServices::Localization(), GameServices::GetCurrentTimestamp));
  if (_timeThresholds.empty()) return;
  // With thresholds {60, 3600}, an age of 60 gives index 0, 61 gives 1 and 4000 gives 2, so the
  // switch needs one state more than there are thresholds.
  const auto threshold = std::ranges::lower_bound(_timeThresholds, GameServices::GetCurrentTimestamp() - *timestamp);
  SetStateSafe(_colorSwitch, threshold - _timeThresholds.begin());
}

}  // namespace Zemlo
