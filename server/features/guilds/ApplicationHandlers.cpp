/*
 * Stores applications with the guild they are addressed to and carries them from sending to
 * answer. A player's request or a bot's tick adds one, and the guild's leaders hear of it. A
 * player who leads accepts or rejects it by request, while guilds without a player among their
 * leaders answer in the tick. Each removal goes through RemoveApplication, which tells both the
 * applicant and the leaders. The functions at the end serve other guild code when leaders change
 * or a player's applications must go.
 */
#include <algorithm>
#include <array>

#include "server/base/Text.h"
#include "server/features/guilds/Guilds.h"
#include "server/game/Rules.h"

// Applications to guilds. Bots answer those to their own guilds, and apply to guilds that players lead.

namespace Server {

namespace {

// Compared with the number of pending applications from bots and players together, so three from
// players also keep bots away.
constexpr std::size_t MaxBotApplications = 3;

struct Application {
  Int Player = 0, Guild = 0, SentAt = 0;
  std::string Message;

  Json View() const { return {{"p", Player}, {"g", Guild}, {"ts", SentAt}, {"m", Message}}; }

  SAVED_FIELDS(Application, Player, Guild, SentAt, Message)
};

// Stored with the guild.
struct ApplicationState {
  std::map<Int, Application> Pending;  // by application id
  Int NextBotAt = 0;                   // when the next bot applies; 0 until a player has led the guild

  SAVED_FIELDS(ApplicationState, Pending, NextBotAt)
};

void PushToLeaders(Game& game, const Guild& guild, const Json& changes, Int except = 0) {
  for (Int member : guild.Members)
    if (member != except && IsLeader(guild, member)) game.Push(member, changes);
}

// The leaders' push carries the applicant's player data along with the application, which itself
// names the player just by id.
Int AddApplication(Game& game, Guild& guild, const Player& applicant, const std::string& message) {
  const Int id = game.NewId();
  const Application application{applicant.Id, guild.Id, game.Now(), message};
  guild.State<ApplicationState>().Pending[id] = application;
  Json changes = {{"guild_applications", {{std::to_string(id), application.View()}}}};
  AddPlayer(game, applicant.Id, changes);
  PushToLeaders(game, guild, changes);
  return id;
}

// `except` is a leader who learns of it from an answer.
void RemoveApplication(Game& game, Guild& guild, Int id, Int except = 0) {
  // Extracting keeps the entry alive outside the map, so the applicant's id can still be read
  // below. An id that is already gone ends the call without a push, which HandleApplication relies
  // on.
  const auto removed = guild.State<ApplicationState>().Pending.extract(id);
  if (removed.empty()) return;
  game.Push(removed.mapped().Player, {{"guilds", {{std::to_string(guild.Id), {{"application_sent", 0}}}}}});
  PushToLeaders(game, guild, {{"guild_applications", {{std::to_string(id), {{"del", 1}}}}}}, except);
}

// Also true for a guild that has no leader among its members.
bool IsLedByBots(Game& game, const Guild& guild) {
  return std::ranges::none_of(guild.Members,
                              [&](Int member) { return IsLeader(guild, member) && !game.PlayerOf(member).IsBot(); });
}

// The guild's Open setting plays no part here, but its required level does. HasApplied keeps a
// player to one pending application per guild.
void ApplyToGuild(Call& call) {
  Guild& guild = call.Game.GuildOf(call.Request.Number("guild_id"));
  if (call.Me.Guild == guild.Id) throw Refusal("You are already a member");
  if (call.Me.Level < guild.RequiredLevel) throw Refusal("{{SERVER-GUILD-LEVEL}}");
  if (HasApplied(guild, call.Me.Id)) throw Refusal("{{SERVER-GUILD-APPLIED}}");
  // Bots answer soon, and would have to decline.
  if (IsLedByBots(call.Game, guild) && IsMasterOfOthers(call.Game, call.Me))
    throw Refusal("{{SERVER-CANNOT-REMOVE-GUILD-MASTER}}");
  call.Answer["application_id"] =
      AddApplication(call.Game, guild, call.Me, Truncate(Trim(call.Request.Text("message", "")), MaxGuildTextLength));
  call.Answer["guilds"][std::to_string(guild.Id)] = {{"application_sent", 1}};
}

Guild& OwnGuildAsLeader(Call& call) {
  Guild& guild = call.Game.GuildOf(call.Me);
  if (!IsLeader(guild, call.Me.Id)) throw Refusal("{{SERVER-GUILD-LEADERS}}");
  return guild;
}

void GetApplications(Call& call) {
  const auto& applications = OwnGuildAsLeader(call).State<ApplicationState>().Pending;
  call.Answer["guild_applications"] = ObjectById(applications, &Application::View);
  for (const auto& [id, application] : applications) AddPlayer(call.Game, application.Player, call.Answer);
}

// Runs at login and on return for leaders and others alike, so it checks quietly first;
// GetApplications would refuse a player who leads no guild.
void AddApplications(Call& call) {
  const auto guild = call.Game.FindGuild(call.Me.Guild);
  if (guild && IsLeader(*guild, call.Me.Id)) GetApplications(call);
}

Json OwnApplications(Game& game, Player& me) {
  const auto guild = game.FindGuild(me.Guild);
  if (!guild || !IsLeader(*guild, me.Id)) return Json::object();
  return ObjectById(guild->State<ApplicationState>().Pending, &Application::View);
}

void HandleApplication(Call& call) {
  Guild& guild = OwnGuildAsLeader(call);
  const Int id = call.Request.Number("application_id");
  const std::string action = call.Request.Text("action");
  if (action != "accept" && action != "reject") throw Refusal("Invalid action");
  // A reference to the live map, so the applicant is looked up before JoinGuild takes the entry
  // out of it.
  const auto& pending = guild.State<ApplicationState>().Pending;
  if (!pending.contains(id)) throw Refusal("{{SERVER-GUILD-NO-APPLICATION}}");
  if (action == "accept") {
    Player& applicant = call.Game.PlayerOf(pending.at(id).Player);
    // This refusal leaves the application pending, so it can still be accepted once the applicant
    // no longer leads others, or be rejected.
    if (IsMasterOfOthers(call.Game, applicant)) throw Refusal("{{SERVER-GUILD-APPLICANT-MASTER}}");
    JoinGuild(call.Game, applicant, guild);  // also removes the player's applications
    Json& view = call.Answer["guilds"][std::to_string(guild.Id)] = GuildSize(call.Game, guild);
    view["members"] = {{std::to_string(applicant.Id), MemberView(call.Game, guild, applicant)}};
  }
  // After a rejection this does the removal. After an acceptance JoinGuild has already done it and
  // the call finds nothing. The caller is left out of the push because the answer below tells
  // them.
  RemoveApplication(call.Game, guild, id, call.Me.Id);
  call.Answer["guild_applications"] = {{std::to_string(id), {{"del", 1}}}};
}

// An application that is due gets removed whether or not the applicant could join, so a full guild
// declines by dropping it. With one place left and two due applications, the lower id gets the
// place and the other is dropped.
void AnswerAsBot(Game& game, Guild& guild) {
  constexpr Int secondsToDecide = 20;
  // A copy, because JoinGuild and RemoveApplication take entries out of the stored map during the
  // loop.
  const auto pending = std::as_const(guild).State<ApplicationState>().Pending;
  for (const auto& [id, application] : pending) {
    if (!HasBotDecided(game, application.SentAt, secondsToDecide)) continue;
    Player& applicant = game.PlayerOf(application.Player);
    if (guild.Members.size() < MaxGuildMembers && !IsMasterOfOthers(game, applicant)) JoinGuild(game, applicant, guild);
    RemoveApplication(game, guild, id);
  }
}

// The first call for a guild just starts the timer, so no bot applies the moment a player begins
// to lead. Later calls add at most one application per elapsed delay.
void ApplyAsBot(Game& game, Guild& guild) {
  constexpr std::array Messages{"Hi! I roll every evening and never miss the last line.",
                                "My old guild fell asleep. Yours looks awake!",
                                "Looking for a team with ambition 🎲",
                                "",
                                "Dzień dobry! Gram codziennie i mam dobre kości.",
                                "I saved my energy for a guild like this one."};
  constexpr Int secondsToFirst = 45, secondsToNext = 900;
  auto& state = guild.State<ApplicationState>();
  const Int now = game.Now();
  const bool isFirst = state.NextBotAt == 0;
  if (now < state.NextBotAt) return;
  // Set before the checks below, so a guild that is full or has enough applications waits for
  // another delay instead of being examined again in the next tick.
  state.NextBotAt = now + BotDelay(game, isFirst ? secondsToFirst : secondsToNext);
  if (isFirst || state.Pending.size() >= MaxBotApplications || guild.Members.size() >= MaxGuildMembers) return;

  // Bots from other guilds that would move, meet the required level and have not applied here yet.
  std::vector<const Player*> candidates;
  for (const auto& [id, player] : game.World.Players) {
    if (player.IsBot() && player.Guild != guild.Id && WouldChangeGuild(game, player) &&
        player.Level >= guild.RequiredLevel && !HasApplied(guild, id))
      candidates.push_back(&player);
  }
  if (candidates.empty()) return;
  // Seeded with the world and the current time, so the same moment in the same world gives the
  // same choice of bot and message.
  Random random(game.World.Seed + static_cast<std::uint64_t>(now), "guild application");
  const Player& applicant = *random.Pick(candidates);
  MarkBotSeen(game, applicant.Id);
  AddApplication(game, guild, applicant, random.Pick(Messages));
}

// Answers go to guilds led by bots, whoever is online. New bot applications need a leader who is
// online; if two leaders of one guild are, the timer moved for the first holds back the second.
void TickApplications(Game& game) {
  for (auto& [id, guild] : game.World.Guilds)
    if (!std::as_const(guild).State<ApplicationState>().Pending.empty() && IsLedByBots(game, guild))
      AnswerAsBot(game, guild);
  for (Int id : game.OnlinePlayers()) {
    const auto player = game.FindPlayer(id);
    const auto guild = player ? game.FindGuild(player->Guild) : nullptr;
    if (guild && IsLeader(*guild, id)) ApplyAsBot(game, *guild);
  }
}

const FeatureRegistration ApplicationsFeature({.Name = "guild applications",
                                               .Tasks = {{"guild/applicationcreate", ApplyToGuild},
                                                         {"guild/applicationsget", GetApplications},
                                                         {"guild/applicationhandle", HandleApplication}},
                                               .Members = {{"guild_applications", OwnApplications}},
                                               .OnLogin = AddApplications,
                                               .OnReturn = AddApplications,
                                               .OnTick = TickApplications});

}  // namespace

// Must run after the new leader has been entered in the guild, since IsLedByBots looks at the
// current leaders. If a player leads, the new leader receives the whole list, which earlier pushes
// did not bring them.
void HandOverApplications(Game& game, Guild& guild, Int leader) {
  const auto pending = std::as_const(guild).State<ApplicationState>().Pending;
  if (IsLedByBots(game, guild)) {  // the applicants may have waited for months for the answer of a player
    for (const auto& [id, application] : pending) RemoveApplication(game, guild, id);
    return;
  }
  Json changes = {{"guild_applications", ObjectById(pending, &Application::View)}};
  for (const auto& [id, application] : pending) AddPlayer(game, application.Player, changes);
  game.Push(leader, changes);
}

void WithdrawApplications(Game& game, const Player& player) {
  for (auto& [guildId, guild] : game.World.Guilds) {
    // Ids are gathered first, because RemoveApplication erases from the map that the inner loop
    // walks.
    std::vector<Int> withdrawn;
    for (const auto& [id, application] : std::as_const(guild).State<ApplicationState>().Pending)
      if (application.Player == player.Id) withdrawn.push_back(id);
    for (Int id : withdrawn) RemoveApplication(game, guild, id);
  }
}

bool HasApplied(const Guild& guild, Int player) {
  return std::ranges::any_of(guild.State<ApplicationState>().Pending,
                             [&](const auto& entry) { return entry.second.Player == player; });
}

}  // namespace Server
