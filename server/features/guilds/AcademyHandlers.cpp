#include <algorithm>

#include "server/features/guilds/Guilds.h"

// Academies: guilds that train players for a prime guild.

namespace Server {

namespace {

constexpr std::size_t MaxAcademies = 2;

// Links between guilds. The status is 0 while requested and 1 once accepted.
Json& AcademyLinks(Game& game) {
  Json& links = game.Notes("academies");
  if (links.is_null()) links = Json::object();  // academy's id: {"prime", "status"}
  return links;
}

Json AcademyView(Game& game, Int guild) {
  Json academies = Json::array(), view = Json::object();
  for (const auto& [academy, link] : AcademyLinks(game).items())
    if (link["prime"] == guild) academies.push_back({{"g", std::stoll(academy)}, {"is", link["status"]}});
  view["acs"] = academies;
  auto own = AcademyLinks(game).find(std::to_string(guild));
  view["acof"] = own == AcademyLinks(game).end() ? Json{{"g", 0}, {"is", 0}}
                                                 : Json{{"g", (*own)["prime"]}, {"is", (*own)["status"]}};
  return view;
}

void PushToBothGuilds(Call& call, Int one, Int other) {
  Json guilds = Json::object();
  for (Int id : {one, other}) {
    guilds[std::to_string(id)] = GuildCard(call.Game, call.Game.GuildOf(id));
    guilds[std::to_string(id)].update(AcademyView(call.Game, id));
  }
  for (Int id : {one, other}) call.Game.Push(call.Game.GuildOf(id).Members, {{"guilds", guilds}}, call.Me.Id);
  call.Answer["guilds"] = guilds;
}

void RequestAcademy(Call& call) {
  Int prime = OwnAsMaster(call).Id, academy = call.Game.GuildOf(call.Request.Number("guild_id")).Id;
  if (prime == academy) throw Refusal("A guild cannot be its own academy");
  if (AcademyLinks(call.Game).contains(std::to_string(academy))) throw Refusal("This guild is already an academy");
  if (!AcademyView(call.Game, academy)["acs"].empty()) throw Refusal("This guild has academies of its own");
  Json own = AcademyView(call.Game, prime);
  if (own["acof"]["g"] != 0 && own["acof"]["is"] == 0) throw Refusal("Answer your own invitation first");
  if (own["acs"].size() >= MaxAcademies) throw Refusal("Your guild has enough academies");
  bool autoAccept = call.Game.PlayerOf(call.Game.GuildOf(academy).Master).IsBot();
  AcademyLinks(call.Game)[std::to_string(academy)] = {{"prime", prime}, {"status", autoAccept ? 1 : 0}};
  PushToBothGuilds(call, prime, academy);
}

void AnswerAcademyRequest(Call& call) {
  Int academy = OwnAsMaster(call).Id;
  auto link = AcademyLinks(call.Game).find(std::to_string(academy));
  if (link == AcademyLinks(call.Game).end()) throw Refusal("There is no invitation");
  Int prime = (*link)["prime"];
  if (call.Request.Flag("accept"))
    (*link)["status"] = 1;
  else
    AcademyLinks(call.Game).erase(link);
  PushToBothGuilds(call, prime, academy);
}

// Either guild may remove the link.
void RemoveAcademy(Call& call) {
  Int own = OwnAsMaster(call).Id, other = call.Game.GuildOf(call.Request.Number("guild_id")).Id;
  for (auto [prime, academy] : {std::pair(own, other), std::pair(other, own)}) {
    auto link = AcademyLinks(call.Game).find(std::to_string(academy));
    if (link == AcademyLinks(call.Game).end() || (*link)["prime"] != prime) continue;
    AcademyLinks(call.Game).erase(link);
    PushToBothGuilds(call, own, other);
    return;
  }
  throw Refusal("These guilds are not linked");
}

void AddAcademiesAtLogin(Call& call) {
  if (call.Me.Guild != 0)
    call.Answer["guilds"][std::to_string(call.Me.Guild)].update(AcademyView(call.Game, call.Me.Guild));
}

const FeatureRegistration AcademiesFeature({.Name = "academies",
                                            .Tasks = {{"guild/academyrequest", RequestAcademy},
                                                      {"guild/academyconfim", AnswerAcademyRequest},
                                                      {"guild/academyremove", RemoveAcademy}},
                                            .OnLogin = AddAcademiesAtLogin});

}  // namespace

}  // namespace Server
