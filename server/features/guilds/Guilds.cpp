/*
 * Moves players into and out of guilds, decides which guilds would take them, and builds the JSON
 * that clients get about players and guilds. Membership is kept twice, in Player::Guild and in
 * Guild::Members, so JoinGuild and LeaveGuild change both sides together. JoinGuild calls
 * LeaveGuild first when a player comes from another guild. Afterwards the members are sent only
 * what has changed, put together from GuildSize and MemberView, while the Add functions fill the
 * "pinfo" and "guilds" parts of an answer.
 */
#include "server/features/guilds/Guilds.h"

#include <algorithm>
#include <tuple>

#include "server/features/battle/Battles.h"
#include "server/features/chat/BotChat.h"
#include "server/features/rankings/PlayerStatistics.h"
#include "server/game/Rules.h"

namespace Server {

namespace {

struct InvitationState {
  std::vector<Invitation> Received;

  SAVED_FIELDS(InvitationState, Received)
};

}  // namespace

std::vector<Invitation>& InvitationsOf(Player& player) {
  // Callers edit this list in place, and nothing is sent to the client until they push the change
  // themselves.
  return player.State<InvitationState>().Received;
}

bool IsInvited(const Player& player, Int guild) {
  return std::ranges::any_of(player.State<InvitationState>().Received,
                             [&](const Invitation& one) { return one.Guild == guild && !one.Automatic; });
}

bool IsRejoinBlocked(const Game& game, const Player& player, const Guild& guild) {
  constexpr Int seconds = 7 * SecondsPerDay;
  // The last second still counts: after leaving at 1000, a player is free again from 1000 + 7 *
  // SecondsPerDay + 1. A guild that the player has not left has no entry and so no block.
  const auto left = player.GuildsLeft.find(guild.Id);
  return left != player.GuildsLeft.end() && game.Now() <= left->second + seconds && !IsInvited(player, guild.Id);
}

namespace {

// The player has fought against the guild in a battle that is not over, and could not fight for it.
bool IsRivalToday(const Game& game, const Player& player, const Guild& guild) {
  return std::ranges::any_of(game.World.Battles, [&](const auto& entry) {
    const Battle& battle = entry.second;
    // Side 0 means that the guild has no part in this battle, which then cannot make the player a
    // rival.
    const Int side = SideOf(battle, guild.Id);
    return side != 0 && game.Now() < BattleEnd(battle) && HasFoughtForOthers(battle, player, side);
  });
}

}  // namespace

// JoinGuild itself checks only for room and existing membership, so the required level, the rejoin
// block and the rivalry have to be tested here beforehand. Empty guilds are not open in this
// sense, although JoinSomeGuild accepts them.
bool IsOpenFor(const Game& game, const Player& player, const Guild& guild) {
  return guild.Open && !guild.Members.empty() && guild.Members.size() < MaxGuildMembers &&
         guild.RequiredLevel <= player.Level && !IsRejoinBlocked(game, player, guild) &&
         !IsRivalToday(game, player, guild);
}

// Guilds of bots stay at least half full and keep their leaders.
bool WouldChangeGuild(Game& game, const Player& bot) {
  // With at most 30 members, a bot leaves only a guild of 16 or more, so 15 remain. A bot without
  // a guild is always willing.
  const auto own = game.FindGuild(bot.Guild);
  return !own || (!IsLeader(*own, bot.Id) && own->Members.size() > MaxGuildMembers / 2);
}

std::vector<Int> BattlesOf(const Game& game, Int guild) {
  std::vector<Int> battles;
  for (const auto& [id, battle] : game.World.Battles)
    if (!battle.IsTournament && (battle.Guild1 == guild || battle.Guild2 == guild)) battles.push_back(id);
  return battles;
}

bool IsDeputy(const Guild& guild, Int player) {
  return std::ranges::count(guild.Deputies, player) > 0;
}
bool IsLeader(const Guild& guild, Int player) {
  return guild.Master == player || IsDeputy(guild, player);
}

bool IsMasterOfOthers(Game& game, const Player& player) {
  // A master who is alone gets false: LeaveGuild then finds no heir and just leaves the guild
  // empty.
  auto guild = game.FindGuild(player.Guild);
  return guild && guild->Master == player.Id && guild->Members.size() > 1;
}

Guild& OwnGuildAsMaster(Call& call) {
  Guild& guild = call.Game.GuildOf(call.Me);
  if (guild.Master != call.Me.Id) throw Refusal("{{SERVER-GUILD-MASTER}}");
  return guild;
}

Int GuildPower(Game& game, const Guild& guild) {
  Int power = 0;
  // Ids without a player add nothing, so the power can cover fewer members than Members counts.
  for (Int member : guild.Members)
    if (auto player = game.FindPlayer(member)) power += AttackPower(player->Level);
  return power;
}

void JoinGuild(Game& game, Player& player, Guild& guild) {
  // Both refusals come before LeaveGuild, so that a failed attempt does not cost the player the
  // old guild.
  if (player.Guild == guild.Id) throw Refusal("You are already a member");
  if (guild.Members.size() >= MaxGuildMembers) throw Refusal("{{SERVER-GUILD-FULL}}");
  if (player.Guild != 0) LeaveGuild(game, player, LeaveReason::Left);
  MarkBotSeen(game, player.Id);
  guild.Members.push_back(player.Id);
  if (guild.Master == 0) guild.Master = player.Id;  // the others have left
  player.Guild = guild.Id;
  player.KickedFrom = 0;
  // Joining settles all recommendations and the invitations to this guild. Invitations by members
  // of other guilds stay.
  const auto isOver = [&](const Invitation& one) { return one.Automatic || one.Guild == guild.Id; };
  if (std::erase_if(InvitationsOf(player), isOver) > 0) PushInvitations(game, player);
  WithdrawApplications(game, player);
  PostGuildEvent(game, guild, player.Id, "PlayerJoined");
  // The player is in Members by now, so the push to the guild is addressed to the new member too.
  PushPlayer(game, player);
  AssignLines(game, player);
  game.MarkChanged(player.Id);
  ReportActivity(game, player, "join guild");
  if (!player.IsBot())
    ScheduleBotMessage(game, {Channel::Kind::Guild, guild.Id}, RandomBot(game, guild.Id), Occasion::Greeting);
}

void JoinSomeGuild(Game& game, Player& newcomer) {
  Guild* best = nullptr;
  for (auto& [id, guild] : game.World.Guilds) {
    // An empty guild counts as the smallest, and JoinGuild then makes the newcomer its master.
    // Among guilds of equal size the first one stays, and if none fits, the newcomer remains
    // without a guild.
    if (!guild.Open || guild.RequiredLevel > newcomer.Level || guild.Members.size() >= MaxGuildMembers) continue;
    if (!best || guild.Members.size() < best->Members.size()) best = &guild;
  }
  if (best) JoinGuild(game, newcomer, *best);
}

void LeaveGuild(Game& game, Player& player, LeaveReason reason) {
  auto guild = game.FindGuild(player.Guild);
  // This runs while player.Guild still names the guild that is being left.
  ReleaseLines(game, player);
  player.Guild = 0;
  player.KickedFrom = reason == LeaveReason::Removed && guild ? guild->Id : 0;
  game.MarkChanged(player.Id);
  if (!guild) return;
  // IsRejoinBlocked counts from this time, whether the player left or was removed.
  player.GuildsLeft[guild->Id] = game.Now();
  // This has to be read before the player is taken out of Deputies and the master is replaced.
  const bool wasLeader = IsLeader(*guild, player.Id);
  std::erase(guild->Members, player.Id);
  std::erase(guild->Deputies, player.Id);
  // The size is taken after the removal, so it no longer includes the player.
  Json changes = GuildSize(game, *guild);
  changes["members"] = {{std::to_string(player.Id), {{"del", 1}}}};
  if (guild->Master == player.Id) {
    // The tuple ranks people before bots, then deputies before others, then whoever was seen last.
    // A person who is no deputy, (true, false, 50), thus beats a bot who is one, (false, true,
    // 90).
    const auto heir = std::ranges::max_element(guild->Members, {}, [&](Int member) {
      const Player& one = game.PlayerOf(member);
      return std::tuple(!one.IsBot(), IsDeputy(*guild, member), one.LastSeen);
    });
    guild->Master = heir == guild->Members.end() ? 0 : *heir;
    // The new master must not be listed as a deputy as well. Master 0 marks an empty guild, which
    // JoinGuild hands to the next one to join.
    std::erase(guild->Deputies, guild->Master);
    if (auto master = game.FindPlayer(guild->Master))
      changes["members"][std::to_string(master->Id)] = MemberView(game, *guild, *master);
  }
  PostGuildEvent(game, *guild, player.Id, reason == LeaveReason::Removed ? "PlayerKickedManually" : "PlayerLeft");
  // The player who left is no longer in Members and is not among the receivers of this push.
  game.Push(guild->Members, {{"guilds", {{std::to_string(guild->Id), changes}}}});
  if (wasLeader) HandOverApplications(game, *guild, guild->Master);
}

Json PassView(const Player& player) {
  const auto& pass = player.Pass;
  return {{"pts", pass.Points},
          {"ptsrank", pass.Points},
          {"tkn_n", pass.Taken},
          {"tkn_p", pass.PremiumTaken},
          {"ex", pass.PremiumUntil},
          {"final_cnt", pass.PremiumFinalsTaken},
          {"final_cnt_free", pass.FinalsTaken}};
}

// "xp0" and "xp1" enclose the progress within the level: at level 4 they are the starts of levels
// 4 and 5.
Json PublicPlayer(Game& game, const Player& player) {
  return {{"name", player.Name},
          {"guild", player.Guild},
          {"lvl", player.Level},
          {"xp", player.Xp},
          {"xp0", LevelStart(player.Level)},
          {"xp1", LevelStart(player.Level + 1)},
          {"sh", player.Shields},
          {"sb", player.ShieldsBroken},
          {"inf", player.Info},
          {"av", player.AvatarSince},
          {"skin", player.Skin},
          {"frame", player.Frame},
          {"cc", player.Country},
          {"lts", LastSeen(game, player)},
          {"slp", TotalsOf(game, player).LinePoints},
          {"cp_total", TotalsOf(game, player).CardPoints},
          {"d30", RecentStatistics(game, player)},
          {"spass", PassView(player)}};
}

// "gm" and "deputy" are read from the guild, so after a change of master the view has to be built
// anew, as LeaveGuild does for the heir.
Json MemberView(Game& game, const Guild& guild, const Player& player) {
  return {{"name", player.Name},
          {"lvl", player.Level},
          {"xp", player.Xp},
          {"lvlup_ts", player.LevelSince},
          {"gm", guild.Master == player.Id},
          {"deputy", IsDeputy(guild, player.Id)},
          {"av", player.AvatarSince},
          {"skin", player.Skin},
          {"frame", player.Frame},
          {"cc", player.Country},
          {"is_tut", player.InTutorial},
          {"lts", LastSeen(game, player)},
          {"slp", TotalsOf(game, player).LinePoints},
          {"cp_total", TotalsOf(game, player).CardPoints},
          {"d30", RecentStatistics(game, player)},
          {"spass", PassView(player)}};
}

void PushPlayer(Game& game, const Player& player, Int except) {
  // There are two audiences: online players get the short summary, and the guild's members get the
  // full member view with the new guild size. Without a guild only the first push happens.
  Json summary = Json::object();
  AddPlayerSummary(game, player.Id, summary);
  game.Push(game.OnlinePlayers(), summary, player.Id);
  auto guild = game.FindGuild(player.Guild);
  if (!guild) return;
  Json changes = GuildSize(game, *guild);
  changes["members"] = {{std::to_string(player.Id), MemberView(game, *guild, player)}};
  game.Push(guild->Members, {{"guilds", {{std::to_string(guild->Id), changes}}}}, except);
}

Json GuildSize(Game& game, const Guild& guild) {
  const Int power = GuildPower(game, guild);
  return {{"m", guild.Members.size()}, {"p", power}, {"pgs", power}};
}

Json GuildSummary(Game& game, const Guild& guild) {
  Json summary = {{"n", guild.Name},
                  {"c", guild.Country},
                  {"desc", guild.Description},
                  {"banner", guild.Banner},
                  {"div", guild.Division},
                  {"open", guild.Open ? 1 : 0},
                  {"reqlvl", guild.RequiredLevel},
                  {"all_msg_ts", guild.NextMessageToAllAt}};
  summary.update(GuildSize(game, guild));
  summary.update(AcademyTies(game, guild.Id));
  return summary;
}

Json GuildWithMembers(Game& game, const Guild& guild) {
  Json summary = GuildSummary(game, guild);
  summary["battles"] = BattlesOf(game, guild.Id);
  auto& members = summary["members"] = Json::object();
  // An empty guild still gets an empty object here. Members without a player are left out, though
  // "m" counts them.
  for (Int member : guild.Members)
    if (auto player = game.FindPlayer(member)) members[std::to_string(member)] = MemberView(game, guild, *player);
  return summary;
}

void AddGuildSummary(Game& game, Int id, Json& answer) {
  // Indexing creates a null entry for a new id, and only such an entry is filled. Repeated calls
  // for the same guild therefore build its summary once.
  if (auto guild = game.FindGuild(id))
    if (Json& summary = answer["guilds"][std::to_string(id)]; summary.is_null()) summary = GuildSummary(game, *guild);
}

void AddPlayerSummary(Game& game, Int id, Json& answer) {
  auto player = game.FindPlayer(id);
  if (!player) return;
  // A full profile from AddPlayer is kept, as the entry is then not null. AddPlayer in turn
  // overwrites a summary, so the full profile wins in either order.
  if (Json& summary = answer["pinfo"][std::to_string(id)]; summary.is_null())
    summary = {{"name", player->Name}, {"guild", player->Guild}, {"lvl", player->Level}, {"av", player->AvatarSince},
               {"skin", player->Skin}, {"frame", player->Frame}, {"cc", player->Country}};
}

void AddPlayer(Game& game, Int id, Json& answer) {
  if (auto player = game.FindPlayer(id)) answer["pinfo"][std::to_string(id)] = PublicPlayer(game, *player);
}

void AddPlayerWithGuild(Game& game, Int id, Json& answer) {
  AddPlayer(game, id, answer);
  if (auto player = game.FindPlayer(id)) AddGuildSummary(game, player->Guild, answer);
}

}  // namespace Server
