/*
 * Takes a client from its first request to a running game. Open tasks get a Visit, which has no
 * player yet; the other tasks get a Call, whose Me is the player. CreatePlayer hands out the id
 * and token of a new player, and Init then answers with setup, season, guild and battles before
 * the other rooms add their share. BackgroundRestore does the same on a smaller scale for a client
 * that was asleep. Many answers carry the stamp of the static data, by which a client can tell
 * whether its copy is still current.
 */
#include <algorithm>

#include "server/base/Secrets.h"
#include "server/base/Text.h"
#include "server/game/Battles.h"
#include "server/game/Guilds.h"
#include "server/game/Rules.h"
#include "server/game/Seasons.h"

// Everything before the first screen: versions, configuration, creating a player, and the login.

namespace Server {

namespace {

// Names are measured by Letters. The message length is only announced to the client here, as
// "chat_max_len".
constexpr Int kLongestName = 20, kShortestName = 3, kLongestMessage = 200;

void GetPreconfig(Visit& visit) {
  visit.Answer["setup"] = {{"show_privacy_policy_prompt", false}, {"assets_url", visit.Game.Address + "/assets"}};
  visit.Answer["staticdata_ts"] = visit.Game.Statics.Stamp();
}

void Nop(Visit& visit) {
  visit.Answer["staticdata_ts"] = visit.Game.Statics.Stamp();
}

void GetStaticData(Visit& visit) {
  const auto& statics = visit.Game.Statics;
  visit.Answer["staticdata_ts"] = statics.Stamp();
  // The data goes out only if the client's stamp differs. A client that sends none counts as 0 and
  // so gets the data, unless the stamp itself is 0.
  if (visit.Ask.Number("ts", 0) != statics.Stamp()) visit.Before = statics.Message();
}

void GetClientStrings(Visit& visit) {
  visit.Before = visit.Game.Statics.Message("static_clientstrings");
}

void GetLatestVersion(Visit& visit) {
  // The client hears its own version back, so it finds nothing newer: one that sends "2.5.0" is
  // told that "2.5.0" is the latest.
  visit.Answer["version_latest"] = visit.Ask.Text("version", "1.0.0");
}

// For requests that only need to be answered: the answer stays as it was.
void Acknowledge(Visit&) {}

void CreatePlayer(Visit& visit) {
  // The same token goes into the new player and back to the client, which can name itself with it
  // later, as in CheckName.
  std::string token = NewToken();
  Player& player = NewPlayer(visit.Game, token);
  player.Country = Clip(visit.Ask.Text("country_code", ""), 2);
  player.Language = Clip(visit.Ask.Text("lang", "en"), 8);
  visit.Answer["login"] = {{"id", player.Id}, {"token", token}};
}

// Empty: the name can be had.
std::string WhatIsWrong(Game& game, const std::string& name, const Player* own) {
  // Converted to the signed Int of the limits, so the comparisons don't mix signed and unsigned.
  // Names of 3 and of 20 letters pass, 2 and 21 don't.
  auto letters = static_cast<Int>(Letters(name));
  if (letters < kShortestName) return "This name is too short";
  if (letters > kLongestName) return "This name is too long";
  std::string lower = Lower(name);
  // Names of bots are free for players to take. The player's own entry is left out by its address,
  // so "anna" may become "Anna"; this needs the entry by reference, as a copy would have another
  // address.
  bool taken = std::ranges::any_of(game.World.Players, [&](const auto& entry) {
    return &entry.second != own && !entry.second.IsBot() && Lower(entry.second.Name) == lower;
  });
  return taken ? "Somebody else has this name" : "";
}

void CheckName(Visit& visit) {
  // If the token belongs to nobody and own is null, no entry is left out and the names of all
  // players count. The name is trimmed as in ChangeName, so both judge the same text.
  auto own = visit.Game.FindByToken(visit.Ask.Text("token", ""));
  visit.Answer["checkname"] = WhatIsWrong(visit.Game, Trim(visit.Ask.Text("name")), own);
}

void ChangeName(Call& call) {
  std::string name = Trim(call.Ask.Text("name"));
  // Checked again even if the client asked CheckName before, since somebody may have taken the
  // name in between. The reason found becomes the text of the refusal.
  if (auto wrong = WhatIsWrong(call.Game, name, &call.Me); !wrong.empty()) throw Refusal(wrong);
  call.Me.Name = name;
  // Has to follow the assignment, so that the others hear the new name.
  TellAbout(call.Game, call.Me);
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
                {"skirmishbon", 1.0},
                {"lines_count", kLines},
                {"linepoints", AllLinePoints()},
                {"guildcostgems", kGuildCost},
                {"guildmembers", kGuildMembers},
                {"chat_max_len", kLongestMessage},
                {"show_privacy_policy_prompt", false},
                {"div_prom", Json::object()}};
  // Each entry is a pair, places that go up and then places that go down. Nobody rises from
  // division 1 or falls from the last one, so these get 0 on that side.
  for (Int division = 1; division <= kDivisions; ++division)
    setup["div_prom"][std::to_string(division)] = {division > 1 ? kPromoted : 0, division < kDivisions ? kPromoted : 0};
  return setup;
}

// A member of the live data that the client has never heard of stays unknown to it, so a login names them all. What
// belongs to the player alone is added by the hall.
void Init(Call& call) {
  // Country and language change only if the client sends them; otherwise the stored ones stay.
  if (call.Ask.Has("country_code")) call.Me.Country = Clip(call.Ask.Text("country_code"), 2);
  if (call.Ask.Has("player_lang")) call.Me.Language = Clip(call.Ask.Text("player_lang"), 8);
  call.Answer["staticdata_ts"] = call.Game.Statics.Stamp();
  call.Answer["setup"] = Setup(call.Game);
  call.Answer["guild_members_count_visibility"] = true;
  call.Answer["levels"] = Levels();
  call.Answer["season"] = SeasonView(call.Game);
  // Set even for a player without a guild, who then gets empty objects instead of missing keys.
  call.Answer["guilds"] = Json::object();
  call.Answer["battle_log"] = Json::object();
  if (auto guild = call.Game.FindGuild(call.Me.Guild)) {
    call.Answer["guilds"][std::to_string(guild->Id)] = GuildWithMembers(call.Game, *guild);
    for (Int battle : BattlesOf(call.Game, guild->Id))
      AddBattle(call.Game, BattleOf(call.Game, battle), true, call.Answer);
  }
  // The other rooms come last and so find the shared part of the answer in place. Welcome is
  // optional, and calling an empty one would throw.
  for (const auto& room : Rooms())
    if (room.Welcome) room.Welcome(call);
}

Json OwnPlayer(Game& game, Player& player) {
  Int now = game.Now();
  // "xp0" and "xp1" are the bounds of the present level. "nj_ts" is the start of the next day: two
  // and a half days into the count, now / kDay is 2 and the result is 3 * kDay. The daily reward
  // counts as taken if its time has the same day number as now, not if 24 hours haven't passed.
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
          {"nj_ts", (now / kDay + 1) * kDay},
          {"dailyreward_tkn", player.DailyTaken / kDay == now / kDay},
          {"last_claimed_rew_day", player.DailyDay},
          {"rate_tkn", player.Notes.contains("rated")},
          {"spass", PassOf(player)}};
}

// Doesn't need the game, but has the same parameters as OwnPlayer because both stand in the
// Members table below.
Json Items(Game&, Player& player) {
  Json items = Json::object();
  for (auto [item, count] : player.Items) items[std::to_string(item)] = {{"id", item}, {"c", count}};
  return items;
}

// The client's timer stays still unless it hears of the renewal that it waited for.
void PlayerVoid(Call& call) {
  call.Answer["player"] = {{"en", call.Me.Energy}, {"en_ts", call.Me.EnergySince}};
}

// A client that slept tells of each battle the last change it saw, and which members of its guild it holds.
void BackgroundRestore(Call& call) {
  call.Answer["staticdata_ts"] = call.Game.Statics.Stamp();
  std::map<Int, Int> seen;
  auto pairs = call.Ask.List("battle_msg_ids");
  // The list alternates battle and change: 7, 3, 9, 1 means that change 3 was seen of battle 7 and
  // change 1 of battle 9. A last number without a partner is ignored.
  for (std::size_t at = 0; at + 1 < pairs.size(); at += 2) seen[pairs[at]] = pairs[at + 1];
  auto guild = call.Game.FindGuild(call.Me.Guild);
  // Battles of the guild that the client didn't name are added with -1, for no change seen.
  // try_emplace leaves the entries alone that came from the client.
  if (guild)
    for (Int battle : BattlesOf(call.Game, guild->Id)) seen.try_emplace(battle, -1);
  for (auto [id, change] : seen) {
    auto battle = call.Game.World.Battles.find(id);
    // Nothing has happened since the client last looked, so this battle is left out of the answer.
    if (battle != call.Game.World.Battles.end() && battle->second.Changes == change) continue;
    // Also reached for battles no longer among the live ones. If AddAnyBattle can't supply it
    // either, the client is told to drop it.
    if (!AddAnyBattle(call.Game, id, true, call.Answer)) call.Answer["battle_log"][std::to_string(id)] = {{"del", 1}};
  }
  if (!guild) return;
  Json& told = call.Answer["guilds"][std::to_string(guild->Id)];
  // Fills the entry as a whole, so the marks for members who are gone have to be added afterwards.
  told = GuildWithMembers(call.Game, *guild);
  for (Int member : call.Ask.List("checkmembers_csv"))
    if (std::ranges::count(guild->Members, member) == 0) told["members"][std::to_string(member)] = {{"del", 1}};
}

// OpenTasks run without a login, Tasks for a known player. Members name the parts of the live data
// that this room supplies, each with the function that builds it.
const OpenRoom kRoom({.Name = "start",
                      .OpenTasks = {{"getpreconfig", GetPreconfig},
                                    {"nop", Nop},
                                    {"checkmaintenance", Acknowledge},
                                    {"getlatestclientversion", GetLatestVersion},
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
                      .Members = {{"player", OwnPlayer}, {"player_items", Items}}});

}  // namespace

}  // namespace Server
