/*
 * Answers the requests a client makes at startup and on return from the background, and lets it
 * create a player and choose a name. Anonymous handlers deliver static data and hand out a token;
 * the handlers for a known player then fill the answer with settings, season, guild and battles.
 * Init assumes that the client knows nothing, while BackgroundRestore compares what the client
 * reports with the current state and skips battles that have not changed. Both finish by running
 * the hooks of other features. OwnPlayer and OwnItems build the player's own part of the live
 * data.
 */
#include <algorithm>

#include "server/base/Secrets.h"
#include "server/base/Text.h"
#include "server/features/battle/Battles.h"
#include "server/features/guilds/Guilds.h"
#include "server/features/rankings/PlayerStatistics.h"
#include "server/features/seasons/Seasons.h"
#include "server/game/Rules.h"

// Startup requests: static data, player creation and login.

namespace Server {

namespace {

// Name lengths are counted in code points, so a Polish letter that takes two bytes counts as one.
constexpr Int MaxPlayerNameLength = 20, MinPlayerNameLength = 3, ChatInputLimit = 200;

void Nop(AnonymousCall& call) {
  call.Answer["staticdata_ts"] = call.Game.StaticData.Timestamp();
}

void GetStaticData(AnonymousCall& call) {
  const auto& staticData = call.Game.StaticData;
  call.Answer["staticdata_ts"] = staticData.Timestamp();
  // A missing ts counts as 0, so a client without a cached copy gets the whole message. If the
  // timestamps agree, only the timestamp goes out.
  if (call.Request.Number("ts", 0) != staticData.Timestamp()) call.Preamble = staticData.Message();
}

void GetClientStrings(AnonymousCall& call) {
  call.Preamble = call.Game.StaticData.Message("static_clientstrings");
}

void CreatePlayer(AnonymousCall& call) {
  // The same token goes to NewPlayer and to the client, which needs it to identify itself as this
  // player later.
  std::string token = NewToken();
  Player& player = NewPlayer(call.Game, token);
  player.Country = Truncate(call.Request.Text("country_code", ""), 2);
  player.Language = Truncate(call.Request.Text("lang", "en"), 8);
  call.Answer["login"] = {{"id", player.Id}, {"token", token}};
}

// Returns an empty string if the name is valid and available.
std::string NameError(Game& game, const std::string& name, const Player* own) {
  // Without a known player the messages are in English, and no entry is exempt from the comparison
  // below.
  const bool isPolish = own && own->Language == "pl";
  auto length = static_cast<Int>(CodePointCount(name));
  if (length < MinPlayerNameLength) return isPolish ? "To imię jest za krótkie" : "This name is too short";
  if (length > MaxPlayerNameLength) return isPolish ? "To imię jest za długie" : "This name is too long";
  std::string folded = FoldCase(name);
  // Comparing addresses skips the player's own entry, so a change of case in one's own name is
  // allowed. The scan covers all players until it finds a match.
  bool taken = std::ranges::any_of(game.World.Players, [&](const auto& entry) {
    return &entry.second != own && FoldCase(entry.second.Name) == folded;
  });
  if (!taken) return "";
  return isPolish ? "To imię jest już zajęte" : "This name is already taken";
}

void CheckName(AnonymousCall& call) {
  auto own = call.Game.FindByToken(call.Request.Text("token", ""));
  // The player may have chosen another language since the login.
  if (own && call.Request.Has("lang")) own->Language = Truncate(call.Request.Text("lang"), 8);
  call.Answer["checkname"] = NameError(call.Game, CleanName(call.Request.Text("name")), own);
}

void ChangeName(Call& call) {
  std::string name = CleanName(call.Request.Text("name"));
  // The name is checked again because CheckName reserves nothing: somebody else may have taken it
  // in between. The cleaned form is both checked and stored.
  if (auto error = NameError(call.Game, name, &call.Me); !error.empty()) throw Refusal(error);
  call.Me.Name = name;
  PushPlayer(call.Game, call.Me);
  PushFighterEntries(call.Game, call.Me);
}

Json Setup(const Game& game) {
  Json setup = {{"assets_url", game.Address + "/assets"},
                {"avatar_url", game.Address + "/avatar/{0}"},
                {"max_en", 50},
                {"max_en_pass", 80},
                {"rate_en", 300},
                {"rate_en_pass", 150},
                {"next_en", 1},
                {"tutorial_en", 5},
                {"skir_en", 10},
                {"ratepopup_en", 20},
                {"lines_count", LineCount},
                {"linepoints", AllLinePoints()},
                {"guildcostgems", GuildCost},
                {"guildmembers", MaxGuildMembers},
                {"chat_max_len", ChatInputLimit},
                {"div_prom", Json::object()}};
  // A number is zero where there is no neighbouring division. With three divisions the pairs would
  // be 0 and PromotedCount, then PromotedCount twice, then PromotedCount and 0.
  for (Int division = 1; division <= DivisionCount; ++division)
    setup["div_prom"][std::to_string(division)] = {division > 1 ? PromotedCount : 0,
                                                   division < DivisionCount ? PromotedCount : 0};
  return setup;
}

// The login answer must name every member of the live data, because the client creates a member only when it is first
// sent. RequestRouter adds the per-player members.
void Init(Call& call) {
  // Falling back to the stored country makes a request without the field count as no change.
  const std::string country = Truncate(call.Request.Text("country_code", call.Me.Country), 2);
  // The exchange stores the new country and returns the old one, so the pushes run only if the two
  // differ, and they already see the new value.
  if (std::exchange(call.Me.Country, country) != country) {
    PushPlayer(call.Game, call.Me, call.Me.Id);
    PushFighterEntries(call.Game, call.Me, call.Me.Id);
  }
  if (call.Request.Has("player_lang")) call.Me.Language = Truncate(call.Request.Text("player_lang"), 8);
  call.Answer["staticdata_ts"] = call.Game.StaticData.Timestamp();
  call.Answer["setup"] = Setup(call.Game);
  call.Answer["guild_members_count_visibility"] = true;
  call.Answer["levels"] = Levels();
  call.Answer["season"] = SeasonView(call.Game);
  // Set before the guild branch, so a player without a guild still receives both members, empty.
  call.Answer["guilds"] = Json::object();
  call.Answer["battle_log"] = Json::object();
  if (auto guild = call.Game.FindGuild(call.Me.Guild)) {
    call.Answer["guilds"][std::to_string(guild->Id)] = GuildWithMembers(call.Game, *guild);
    AddTiedGuilds(call.Game, guild->Id, call.Answer);
    for (Int battle : BattlesOf(call.Game, guild->Id))
      AddBattle(call.Game, BattleOf(call.Game, battle), true, call.Answer);
  }
  // Runs last, so the hooks find the members above already in the answer.
  for (const auto& feature : Features())
    if (feature.OnLogin) feature.OnLogin(call);
}

Json OwnPlayer(Game& game, Player& player) {
  // Dividing by SecondsPerDay gives a day number. With 86400 seconds a day, the time 100000 lies
  // in day 1, so nj_ts is 172800, and a reward taken at 90000 still counts as taken today.
  Int now = game.Now();
  return {{"id", player.Id},
          {"name", player.Name},
          {"guild", player.Guild},
          {"kicked_from_guild", player.KickedFrom},
          {"en", player.Energy},
          {"en_ts", player.EnergySince},
          {"en_skir", player.SkirmishEnergy},
          {"sh", player.Shields},
          {"sb", player.ShieldsBroken},
          {"xp", player.Xp},
          {"xp0", LevelStart(player.Level)},
          {"xp1", LevelStart(player.Level + 1)},
          {"xpsafe", player.XpSafeUntil},
          {"lvl", player.Level},
          {"gems", player.Gems},
          {"softc", player.Coins},
          {"inf", player.Info},
          {"cc", player.Country},
          {"av", player.AvatarSince},
          {"skin", player.Skin},
          {"frame", player.Frame},
          {"platform", player.Platforms},
          {"is_tut", player.InTutorial},
          {"nj_ts", (now / SecondsPerDay + 1) * SecondsPerDay},
          {"dailyreward_tkn", player.DailyTaken / SecondsPerDay == now / SecondsPerDay},
          {"last_claimed_rew_day", player.DailyDay},
          {"slp", TotalsOf(game, player).LinePoints},
          {"cp_total", TotalsOf(game, player).CardPoints},
          {"d30", RecentStatistics(game, player)},
          {"spass", PassView(player)}};
}

Json OwnItems(Game&, Player& player) {
  Json items = Json::object();
  // Object keys have to be strings, so the item number is repeated as a number in the entry.
  for (auto [item, count] : player.Items) items[std::to_string(item)] = {{"id", item}, {"c", count}};
  return items;
}

// Always sends the energy, because the client's timer stalls until it receives the renewal it was waiting for.
void PlayerVoid(Call& call) {
  call.Answer["player"] = {{"en", call.Me.Energy}, {"en_ts", call.Me.EnergySince}};
}

// A resuming client reports the last change it saw in each battle and the guild members it knows.
void BackgroundRestore(Call& call) {
  call.Answer["staticdata_ts"] = call.Game.StaticData.Timestamp();
  call.Answer["season"] = SeasonView(call.Game);
  std::map<Int, Int> seen;
  auto pairs = call.Request.List("battle_msg_ids");
  // The list alternates battles and changes: 7, 12, 9, 3 means battle 7 at change 12 and battle 9
  // at change 3. A last id without a change is dropped.
  for (std::size_t at = 0; at + 1 < pairs.size(); at += 2) seen[pairs[at]] = pairs[at + 1];
  auto guild = call.Game.FindGuild(call.Me.Guild);
  // Battles of the guild that the client did not mention start at -1, which marks them as unknown
  // to it; try_emplace leaves the reported changes alone.
  if (guild)
    for (Int battle : BattlesOf(call.Game, guild->Id)) seen.try_emplace(battle, -1);
  // Collects battles that began anew after the last change the client saw. If the first change is
  // now 20 and the client reports 12, its copy is deleted and the battle sent again; a client that
  // reports 20 or more keeps its copy and gets the update.
  Json begunAnew = Json::object();
  for (auto [id, change] : seen) {
    auto battle = call.Game.World.Battles.find(id);
    const bool isKnown = battle != call.Game.World.Battles.end();
    if (isKnown && battle->second.Changes == change) continue;
    // Clients would keep the fighters with whom the battle was announced.
    if (isKnown && change >= 0 && change < battle->second.FirstChange) begunAnew[std::to_string(id)] = {{"del", 1}};
    // If the battle cannot be added, the client is told to drop it.
    if (!AddAnyBattle(call.Game, id, true, call.Answer)) call.Answer["battle_log"][std::to_string(id)] = {{"del", 1}};
  }
  // The deletions need a message of their own, because one object cannot hold both a deletion and
  // the new contents under the same battle id.
  if (!begunAnew.empty()) call.Preamble = Json{{"battle_log", begunAnew}}.dump();
  if (guild) {
    Json& view = call.Answer["guilds"][std::to_string(guild->Id)];
    // This replaces the whole view, so the deletions of members have to be added after it.
    view = GuildWithMembers(call.Game, *guild);
    // Members the client still lists but the guild has lost are named for deletion; the current
    // members alone would not mention them.
    for (Int member : call.Request.List("checkmembers_csv"))
      if (std::ranges::count(guild->Members, member) == 0) view["members"][std::to_string(member)] = {{"del", 1}};
    AddTiedGuilds(call.Game, guild->Id, call.Answer);
  }
  for (const auto& feature : Features())
    if (feature.OnReturn) feature.OnReturn(call);
}

const FeatureRegistration LoginFeature({.Name = "login",
                                        .AnonymousTasks = {{"nop", Nop},
                                                           {"getstaticdata", GetStaticData},
                                                           {"getstaticdataab", Acknowledge},
                                                           {"getclientstrings", GetClientStrings},
                                                           {"getfilesinfo", Acknowledge},
                                                           {"createplayer", CreatePlayer},
                                                           {"checkname", CheckName}},
                                        .Tasks = {{"player/init", Init},
                                                  {"player/void", PlayerVoid},
                                                  {"player/backgroundrestore", BackgroundRestore},
                                                  {"player/changename", ChangeName}},
                                        .Members = {{"player", OwnPlayer}, {"player_items", OwnItems}}});

}  // namespace

}  // namespace Server
