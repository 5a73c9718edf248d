/*
 * Keeps the links between academies and their prime guilds in one map of the world state, keyed by
 * the academy's guild id, so a guild can have no more than one prime. A request from the prime's
 * master adds a link, the academy's master accepts or erases it, and either master can remove it.
 * The tick accepts open requests for guilds whose master has become a bot. The functions after the
 * unnamed namespace let other guild code show, clear or follow these links.
 */
#include <algorithm>

#include "server/features/guilds/Guilds.h"

// Academies: guilds that train players for a prime guild.

namespace Server {

namespace {

constexpr std::size_t MaxAcademies = 2;

struct AcademyLink {
  Int Prime = 0;
  bool Accepted = false;

  SAVED_FIELDS(AcademyLink, Prime, Accepted)
};

struct AcademiesState {
  std::map<Int, AcademyLink> Links;  // by the academy's guild id

  SAVED_FIELDS(AcademiesState, Links)
};

std::map<Int, AcademyLink>& AcademyLinks(Game& game) {
  return game.World.State<AcademiesState>().Links;
}

// Open requests count too, so an unanswered invitation takes up one of the prime's places.
std::size_t AcademyCount(Game& game, Int prime) {
  auto count = std::ranges::count_if(AcademyLinks(game), [&](const auto& link) { return link.second.Prime == prime; });
  return static_cast<std::size_t>(count);
}

// The caller reads the summaries from the answer, so their id is handed to the push separately.
void PushToBothGuilds(Call& call, Int one, Int other) {
  Json guilds = Json::object();
  for (Int id : {one, other}) guilds[std::to_string(id)] = GuildSummary(call.Game, call.Game.GuildOf(id));
  for (Int id : {one, other}) call.Game.Push(call.Game.GuildOf(id).Members, {{"guilds", guilds}}, call.Me.Id);
  call.Answer["guilds"] = guilds;
}

// The checks keep the ties one level deep: a guild that has academies cannot become one, and a
// guild with a prime cannot take academies. Open requests block in both directions as well.
void RequestAcademy(Call& call) {
  Int prime = OwnGuildAsMaster(call).Id, academy = call.Game.GuildOf(call.Request.Number("guild_id")).Id;
  if (prime == academy) throw Refusal("A guild cannot be its own academy");
  auto& links = AcademyLinks(call.Game);
  // Looked up with contains first, because the index operator would insert an empty link for a
  // guild that has none.
  if (links.contains(academy))
    throw Refusal(links[academy].Accepted ? "{{T_GUILD_HAS_ALREADY_PRIME_GUILD}}"
                                          : "{{T_GUILD_HAS_ALREADY_ACADEMY_INVITE}}");
  if (AcademyCount(call.Game, academy) > 0) throw Refusal("{{T_GUILD_HAS_ALREADY_ACADEMIES}}");
  if (links.contains(prime))
    throw Refusal(links[prime].Accepted ? "An academy cannot have academies" : "Answer your own invitation first");
  if (AcademyCount(call.Game, prime) >= MaxAcademies) throw Refusal("Your guild has enough academies");
  // A bot master accepts at once; a player's guild starts with an open request.
  links[academy] = {.Prime = prime, .Accepted = call.Game.PlayerOf(call.Game.GuildOf(academy).Master).IsBot()};
  PushToBothGuilds(call, prime, academy);
}

void AnswerAcademyRequest(Call& call) {
  Int academy = OwnGuildAsMaster(call).Id;
  auto link = AcademyLinks(call.Game).find(academy);
  if (link == AcademyLinks(call.Game).end()) throw Refusal("{{SERVER-ACADEMY-NO-INVITATION}}");
  // Copied before the erase below, which invalidates the iterator.
  Int prime = link->second.Prime;
  if (call.Request.Flag("accept"))
    link->second.Accepted = true;
  else
    AcademyLinks(call.Game).erase(link);
  PushToBothGuilds(call, prime, academy);
}

// Either guild may remove the link.
void RemoveAcademy(Call& call) {
  Int own = OwnGuildAsMaster(call).Id, other = call.Game.GuildOf(call.Request.Number("guild_id")).Id;
  // Tries both directions. If guild 5 calls with guild 9, it looks for 9 as an academy of 5, then
  // for 5 as an academy of 9. Accepted is not checked, so a prime can also withdraw an open
  // request this way.
  for (auto [prime, academy] : {std::pair(own, other), std::pair(other, own)}) {
    auto link = AcademyLinks(call.Game).find(academy);
    if (link == AcademyLinks(call.Game).end() || link->second.Prime != prime) continue;
    AcademyLinks(call.Game).erase(link);
    PushToBothGuilds(call, own, other);
    return;
  }
  throw Refusal("{{SERVER-ACADEMY-PARTED}}");
}

// A player who was asked may have handed the guild over to a bot.
void TickAcademies(Game& game) {
  // The loop walks a copy; the stored link is reached through AcademyLinks once it has to change.
  const auto links = std::as_const(game.World).State<AcademiesState>().Links;
  for (const auto& [academy, link] : links) {
    const auto guild = game.FindGuild(academy);
    const auto master = guild ? game.FindPlayer(guild->Master) : nullptr;
    if (link.Accepted || !master || !master->IsBot()) continue;
    AcademyLinks(game)[academy].Accepted = true;
    for (Int id : {link.Prime, academy})
      game.Push(game.GuildOf(id).Members, {{"guilds", {{std::to_string(id), AcademyTies(game, id)}}}});
  }
}

const FeatureRegistration AcademiesFeature({.Name = "academies",
                                            .Tasks = {{"guild/academyrequest", RequestAcademy},
                                                      {"guild/academyconfim", AnswerAcademyRequest},
                                                      {"guild/academyremove", RemoveAcademy}},
                                            .OnTick = TickAcademies});

}  // namespace

// If guild 9 is an accepted academy of guild 5, the view of 5 lists 9 in "acs" with "is" 1, and
// the view of 9 names 5 in "acof". Without a prime, "acof" keeps its zeros.
Json AcademyTies(Game& game, Int guild) {
  Json view = {{"acs", Json::array()}, {"acof", {{"g", 0}, {"is", 0}}}};
  for (const auto& [academy, link] : AcademyLinks(game)) {
    int status = link.Accepted ? 1 : 0;
    if (link.Prime == guild) view["acs"].push_back({{"g", academy}, {"is", status}});
    if (academy == guild) view["acof"] = {{"g", link.Prime}, {"is", status}};
  }
  return view;
}

// The partners are collected before the links go, as nothing would name them afterwards. They are
// told after the erase, so that AcademyTies no longer shows the guild.
void EndAcademyTies(Game& game, Int guild) {
  std::vector<Int> tied;
  for (const auto& [academy, link] : AcademyLinks(game)) {
    if (link.Prime == guild) tied.push_back(academy);
    if (academy == guild) tied.push_back(link.Prime);
  }
  std::erase_if(AcademyLinks(game),
                [&](const auto& link) { return link.first == guild || link.second.Prime == guild; });
  for (Int other : tied)
    if (auto known = game.FindGuild(other))
      game.Push(known->Members, {{"guilds", {{std::to_string(other), AcademyTies(game, other)}}}});
}

void AddTiedGuilds(Game& game, Int guild, Json& answer) {
  for (const auto& [academy, link] : AcademyLinks(game)) {
    if (link.Prime == guild) AddGuildSummary(game, academy, answer);
    if (academy == guild) AddGuildSummary(game, link.Prime, answer);
  }
}

}  // namespace Server
