/*
 * Lets guild masters bind other guilds to their own as academies, and keeps these bonds in the
 * game's notes. A bond is stored under the academy's id, so a guild has at most one prime. The
 * three tasks make their checks first and refuse by throwing, then change the bond, and finally
 * call TellBoth, which must come last because it reads the new state.
 */
#include <algorithm>

#include "server/game/Guilds.h"

// Guilds that train players for another one.

namespace Server {

namespace {

constexpr std::size_t kMostAcademies = 2;

// One bond between two guilds, with a status: 0 asked, 1 agreed.
Json& Bonds(Game& game) {
  Json& bonds = game.Notes("academies");
  if (bonds.is_null()) bonds = Json::object();  // academy's id: {"prime", "status"}
  return bonds;
}

// Shows a guild's bonds from both sides. If guild 12 has agreed to prime 7, guild 7 lists {g: 12,
// is: 1} in acs, while guild 12 has {g: 7, is: 1} in acof. A g of 0 means no prime.
Json PartOf(Game& game, Int guild) {
  Json academies = Json::array(), part = Json::object();
  for (const auto& [academy, bond] : Bonds(game).items())
    if (bond["prime"] == guild) academies.push_back({{"g", std::stoll(academy)}, {"is", bond["status"]}});
  part["acs"] = academies;
  auto own = Bonds(game).find(std::to_string(guild));
  part["acof"] =
      own == Bonds(game).end() ? Json{{"g", 0}, {"is", 0}} : Json{{"g", (*own)["prime"]}, {"is", (*own)["status"]}};
  return part;
}

void TellBoth(Call& call, Int one, Int other) {
  Json guilds = Json::object();
  for (Int id : {one, other}) {
    guilds[std::to_string(id)] = GuildCard(call.Game, call.Game.GuildOf(id));
    guilds[std::to_string(id)].update(PartOf(call.Game, id));
  }
  for (Int id : {one, other}) call.Game.Tell(call.Game.GuildOf(id).Members, {{"guilds", guilds}}, call.Me.Id);
  call.Answer["guilds"] = guilds;
}

Guild& OwnAsMaster(Call& call) {
  Guild& guild = call.Game.GuildOf(call.Me);
  if (guild.Master != call.Me.Id) throw Refusal("Only the guild master can do this");
  return guild;
}

void Ask(Call& call) {
  Int prime = OwnAsMaster(call).Id, academy = call.Game.GuildOf(call.Ask.Number("guild_id")).Id;
  if (prime == academy) throw Refusal("A guild is no academy of its own");
  // Holds for an unanswered invitation too, since it is stored as a bond already.
  if (Bonds(call.Game).contains(std::to_string(academy))) throw Refusal("This guild is bound already");
  if (!PartOf(call.Game, academy)["acs"].empty()) throw Refusal("This guild has academies of its own");
  Json own = PartOf(call.Game, prime);
  if (own["acof"]["g"] != 0 && own["acof"]["is"] == 0) throw Refusal("Answer your own invitation first");
  // Open invitations count: one agreed and one asked academy already fill the two places.
  if (own["acs"].size() >= kMostAcademies) throw Refusal("Your guild has enough academies");
  // A guild led by a bot agrees at once, without an Answer request.
  bool friendly = call.Game.PlayerOf(call.Game.GuildOf(academy).Master).IsBot();
  Bonds(call.Game)[std::to_string(academy)] = {{"prime", prime}, {"status", friendly ? 1 : 0}};
  TellBoth(call, prime, academy);
}

void Answer(Call& call) {
  Int academy = OwnAsMaster(call).Id;
  auto bond = Bonds(call.Game).find(std::to_string(academy));
  if (bond == Bonds(call.Game).end()) throw Refusal("There is no invitation");
  // Copied before the bond may be erased, since TellBoth still needs it.
  Int prime = (*bond)["prime"];
  if (call.Ask.Flag("accept"))
    (*bond)["status"] = 1;
  else
    Bonds(call.Game).erase(bond);
  TellBoth(call, prime, academy);
}

// Either side may end it.
void Part(Call& call) {
  Int own = OwnAsMaster(call).Id, other = call.Game.GuildOf(call.Ask.Number("guild_id")).Id;
  // Tries the caller as prime, then as academy. With 12 bound to 7, both masters match the same
  // bond; an unanswered invitation can be withdrawn this way too.
  for (auto [prime, academy] : {std::pair(own, other), std::pair(other, own)}) {
    auto bond = Bonds(call.Game).find(std::to_string(academy));
    if (bond == Bonds(call.Game).end() || (*bond)["prime"] != prime) continue;
    Bonds(call.Game).erase(bond);
    return TellBoth(call, own, other);
  }
  throw Refusal("These guilds are not bound");
}

void Welcome(Call& call) {
  if (call.Me.Guild != 0) call.Answer["guilds"][std::to_string(call.Me.Guild)].update(PartOf(call.Game, call.Me.Guild));
}

const OpenRoom kRoom(
    {.Name = "academies",
     .Tasks = {{"guild/academyrequest", Ask}, {"guild/academyconfim", Answer}, {"guild/academyremove", Part}},
     .Welcome = Welcome});

}  // namespace

}  // namespace Server
