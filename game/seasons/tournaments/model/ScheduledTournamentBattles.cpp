/*
 * Works out the phase and the sides of tournament battles and searches the calendar that holds
 * them. A battle derives both from its fields at each call, so nothing needs refreshing as time
 * passes. Many calendar queries go through FindFirst or FindAll, which skip null entries and keep
 * the list's order, so that order decides which of several matches is returned. The group numbers
 * are the one thing cached, and OnUpdate rebuilds them.
 */
#include "game/seasons/tournaments/model/ScheduledTournamentBattles.h"

#include <algorithm>
#include <set>

#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/shell/utils/GameSettingsAccess.h"

namespace Zemlo {

ENUM(TournamentBattleType, None, Normal, ThirdPlace, FirstPlace).UnknownIsZero();

TYPE(ScheduledTournamentBattle, Bridge) {
  Member("s", &ScheduledTournamentBattle::Stage);
  Member("t", &ScheduledTournamentBattle::Type);
  Member("b", &ScheduledTournamentBattle::BattleId);
  Member("g1", &ScheduledTournamentBattle::Guild1Id);
  Member("g2", &ScheduledTournamentBattle::Guild2Id);
  Member("r1", &ScheduledTournamentBattle::Score1);
  Member("r2", &ScheduledTournamentBattle::Score2);
  Member("ts", &ScheduledTournamentBattle::StartTimestamp);
  Member("endTs", &ScheduledTournamentBattle::EndTimestamp);
  Member("gno", &ScheduledTournamentBattle::GroupNo);
  Member("r", &ScheduledTournamentBattle::StageRound);
  Member("f1", &ScheduledTournamentBattle::FightersTeam1);
  Member("f2", &ScheduledTournamentBattle::FightersTeam2);
  Member("cc1", &ScheduledTournamentBattle::Team1CountryCode);
  Member("cc2", &ScheduledTournamentBattle::Team2CountryCode);
  Member("tk1", &ScheduledTournamentBattle::ChatKeyTeam1);
  Member("tk2", &ScheduledTournamentBattle::ChatKeyTeam2);
}

// Gives no value both when there is no player and when the guild id was not sent, so callers need
// a single check.
ScheduledTournamentBattle::GuildId MyGuildIdIfSent() {
  const auto& player = Live().Player;
  return player && player->GuildId.IsSent() ? std::optional(player->GuildId.Value()) : std::nullopt;
}

namespace {

// A country code that was sent wins over the guild id. The choice is made for one side at a time.
Team TeamOf(const Primitive<std::string>& countryCode, std::int64_t guildId) {
  return countryCode.IsSent() ? Team::OfCountry(countryCode.Value()) : Team::OfGuild(guildId, /*showCap=*/false);
}

}  // namespace

// --- ScheduledTournamentBattle

bool ScheduledTournamentBattle::IsLive(std::int64_t now) const {
  // Both ends count: with a start of 100 and an end of 200, the battle is live at 100 and at 200.
  // If either timestamp was not sent, it is never live.
  return StartTimestamp.IsSent() && now >= StartTimestamp.Value() && EndTimestamp.IsSent() &&
         now <= EndTimestamp.Value();
}

// A missing timestamp gives false here as well, so such a battle is neither live nor finished.
bool ScheduledTournamentBattle::IsFinished(std::int64_t now) const {
  return StartTimestamp.IsSent() && now >= StartTimestamp.Value() && EndTimestamp.IsSent() &&
         now >= EndTimestamp.Value();
}

// A null list counts as a team without fighters. Ids of 0 or less never match, even if the list
// holds one.
bool ScheduledTournamentBattle::Contains(const std::shared_ptr<Array<std::int64_t>>& fighters, std::int64_t playerId) {
  return playerId > 0 && fighters && std::ranges::count(fighters->Value(), playerId) > 0;
}

// The test for a positive id keeps a player without a guild, passed as 0, from matching a side
// whose guild id is 0.
bool ScheduledTournamentBattle::IsGuildParticipant(std::int64_t guildId) const {
  return guildId > 0 && (guildId == Guild1Id.Value() || guildId == Guild2Id.Value());
}

// True only if the player's guild is the second one. With guilds 7 and 9 and the player in 9,
// GetGuild1 returns 9 and GetGuild1Score returns Score2. Ids and scores must go through the same
// test, or a score would appear beside the wrong guild.
bool ScheduledTournamentBattle::IsSwapped(GuildId myGuildId) const {
  if (AreCountries() || IsSettingOn(&StaticGameSettings::ChangeSidesInBattle)) return false;
  return myGuildId && *myGuildId != Guild1Id.Value() && *myGuildId == Guild2Id.Value();
}

// The third value tells which team is the player's. Between guilds it is the player's guild id, or
// 0 without a guild, even if that guild does not take part. Between countries the guild says
// nothing about the side, so the lists of fighters decide, and someone who only watches gets 0.
BattleTeams ScheduledTournamentBattle::GetTeams() const {
  const GuildId myGuild = MyGuildIdIfSent();
  Team left = TeamOf(Team1CountryCode, GetGuild1(myGuild));
  Team right = TeamOf(Team2CountryCode, GetGuild2(myGuild));
  std::int64_t mine = myGuild.value_or(0);
  if (AreCountries()) mine = IsInTeam1(MyPlayerId()) ? left.Id : IsInTeam2(MyPlayerId()) ? right.Id : 0;
  return {std::move(left), std::move(right), mine};
}

// --- ScheduledTournamentBattles

template <class F>
ScheduledTournamentBattles::Battle ScheduledTournamentBattles::FindFirst(F condition) const {
  // The null test must come first, because the condition receives a reference.
  const auto found = std::ranges::find_if(Value(), [&](const Battle& battle) { return battle && condition(*battle); });
  return found == Value().end() ? nullptr : *found;
}

template <class F>
ScheduledTournamentBattles::Battles ScheduledTournamentBattles::FindAll(F condition) const {
  Battles battles;
  for (const Battle& battle : Value()) {
    if (battle && condition(*battle)) battles.push_back(battle);
  }
  return battles;
}

// The set drops duplicates and sorts: battles of groups 3, 1, 3 and 0 give the list 1, 3. It is
// built anew each time, so a group whose battles are gone disappears too.
void ScheduledTournamentBattles::OnUpdate() {
  Array::OnUpdate();
  std::set<std::int32_t> groups;
  for (const Battle& battle : Value()) {
    if (battle && battle->GroupNo.Value() > 0) groups.insert(battle->GroupNo.Value());
  }
  _groups.assign(groups.begin(), groups.end());
}

ScheduledTournamentBattles::Battle ScheduledTournamentBattles::GetByBattleId(std::int64_t id) const {
  return FindFirst([&](const auto& battle) { return battle.BattleId.IsSent() && battle.BattleId.Value() == id; });
}

// Without a group, battles of the stage match whether or not they have a group number. With one,
// those without a number are left out.
ScheduledTournamentBattles::Battles ScheduledTournamentBattles::GetByStage(std::int32_t stage,
                                                                           std::optional<std::int32_t> group) const {
  return FindAll([&](const auto& battle) {
    const bool isInGroup = !group || (battle.GroupNo.IsSent() && battle.GroupNo.Value() == *group);
    return battle.Stage.Value() == stage && isInGroup;
  });
}

ScheduledTournamentBattles::Battles ScheduledTournamentBattles::GetByGroup(std::int32_t group) const {
  return FindAll([&](const auto& battle) { return battle.GroupNo.IsSent() && battle.GroupNo.Value() == group; });
}

// Only the guild's first battle in the calendar is looked at. If that one has no group number,
// there is no result, even if a later battle has one.
std::optional<std::int32_t> ScheduledTournamentBattles::GetGroupForGuild(std::int64_t guildId) const {
  const Battle battle = FindFirst([&](const auto& one) { return one.IsGuildParticipant(guildId); });
  return battle && battle->GroupNo.IsSent() ? std::optional(battle->GroupNo.Value()) : std::nullopt;
}

// Filters a copy, so the cached list stays whole and the result keeps its ascending order. The
// calendar is searched once per group.
std::vector<std::int32_t> ScheduledTournamentBattles::GetGroupsWithLiveBattles(std::int64_t now) const {
  std::vector<std::int32_t> groups = _groups;
  std::erase_if(groups, [&](std::int32_t group) {
    return !FindFirst([&](const auto& battle) { return battle.GroupNo.Value() == group && battle.IsLive(now); });
  });
  return groups;
}

std::optional<std::int64_t> ScheduledTournamentBattles::GetRandomLiveBattle(std::int64_t now) const {
  const Battle battle = FindFirst([&](const auto& one) { return one.IsLive(now); });
  return battle && battle->BattleId.IsSent() ? std::optional(battle->BattleId.Value()) : std::nullopt;
}

ScheduledTournamentBattles::Battle ScheduledTournamentBattles::GetAnyBattleWithPlayerAsParticipant(
    std::int64_t playerId) const {
  return FindFirst([&](const auto& battle) { return battle.IsPlayerParticipant(playerId); });
}

bool ScheduledTournamentBattles::IsGuildParticipant(std::int64_t guildId) const {
  return FindFirst([&](const auto& battle) { return battle.IsGuildParticipant(guildId); }) != nullptr;
}

// Battles that have not started count as active too. An empty calendar gives false.
bool ScheduledTournamentBattles::IsAnyBattleActive(std::int64_t now) const {
  return FindFirst([&](const auto& battle) { return !battle.IsFinished(now); }) != nullptr;
}

std::optional<std::int64_t> ScheduledTournamentBattles::GetStartDateByStage(std::int32_t stage) const {
  const Battle battle = FindFirst([&](const auto& one) { return one.Stage.Value() == stage; });
  return battle ? std::optional(battle->StartTimestamp.Value()) : std::nullopt;
}

// Takes the minimum instead of relying on the order: if the round's battles start at 300 and 200,
// the result is 200, whereas GetStartDateByStage would take the first one it meets.
std::optional<std::int64_t> ScheduledTournamentBattles::GetStartDateByStageRound(std::int32_t stageRound) const {
  std::optional<std::int64_t> earliest;
  for (const Battle& battle : Value()) {
    if (!battle || !battle->StageRound.IsSent() || battle->StageRound.Value() != stageRound) continue;
    const std::int64_t start = battle->StartTimestamp.Value();
    earliest = earliest ? std::min(*earliest, start) : start;
  }
  return earliest;
}

// The pointers are not owning: they stay valid only while the battles themselves are held
// elsewhere, as by this calendar.
std::vector<const ITimedEvent*> ScheduledTournamentBattles::GetTimedEvents() const {
  std::vector<const ITimedEvent*> events;
  for (const Battle& battle : Value()) {
    if (battle) events.push_back(battle.get());
  }
  return events;
}

}  // namespace Zemlo
