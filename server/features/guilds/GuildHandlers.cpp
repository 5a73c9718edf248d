/*
 * Handles the requests with which players search for, found, join, edit and leave guilds and
 * change who leads them. Handlers check their conditions first and throw a Refusal before they
 * alter the guild. They then write the new view into the caller's answer and push changes to the
 * other players concerned, mostly through PushGuildChanges. Founding takes over an existing guild
 * of bots, and the season stored at that point later decides which part of the guild's history is
 * shown.
 */
#include <algorithm>
#include <ranges>
#include <tuple>

#include "server/base/Text.h"
#include "server/features/battle/Battles.h"
#include "server/features/chat/BotChat.h"
#include "server/features/guilds/Guilds.h"
#include "server/features/seasons/Seasons.h"
#include "server/features/tournaments/Tournaments.h"
#include "server/game/Rules.h"

// Searching for, joining and managing guilds.

namespace Server {

namespace {

constexpr std::size_t MaxGuildResults = 20, MaxGuildNameLength = 24, MaxDeputies = 2;

// Indexing creates the "guilds" object and the guild's entry if they are missing, so the result
// can be assigned or merged into directly.
Json& GuildInAnswer(Call& call, Int guild) {
  return call.Answer["guilds"][std::to_string(guild)];
}

// With the caller's own ties to the guild.
Json GuildToJoin(const Call& call, const Guild& guild) {
  Json view = GuildWithMembers(call.Game, guild);
  view["application_sent"] = HasApplied(guild, call.Me.Id) ? 1 : 0;
  view["invitation_exists"] = IsInvited(call.Me, guild.Id) ? 1 : 0;
  return view;
}

// Without a query, the guilds that the caller could join. Those from the given country come first.
void SearchGuilds(Call& call) {
  const std::string query = FoldCase(CleanName(call.Request.Text("query", ""))),
                    country = call.Request.Text("country", "");
  const bool isForAcademy = call.Request.Flag("for_academy");
  // A query replaces the test for guilds that the caller could join, so a search by name also
  // finds closed ones. Guilds without members stay hidden either way.
  const auto isWanted = [&](const Guild& guild) {
    if (guild.Members.empty()) return false;
    if (isForAcademy && guild.Id == call.Me.Guild) return false;
    if (!query.empty()) return FoldCase(guild.Name).find(query) != query.npos;
    return IsOpenFor(call.Game, call.Me, guild);
  };
  std::vector<const Guild*> found;
  for (const auto& [id, guild] : call.Game.World.Guilds)
    if (isWanted(guild)) found.push_back(&guild);
  // Sorted in descending order by country match, then by power: a guild of power 10 from the given
  // country comes before a foreign one of power 900. Equal guilds keep the order of the map.
  std::ranges::stable_sort(found, std::greater(), [&](const Guild* guild) {
    return std::pair(guild->Country == country, GuildPower(call.Game, *guild));
  });
  if (found.size() > MaxGuildResults) found.resize(MaxGuildResults);
  // The array carries the ranking, since "guilds" is an object keyed by id. Both are set up front
  // so that a search without results still answers with empty ones.
  call.Answer["guild_search_ids"] = Json::array();
  call.Answer["guilds"] = Json::object();
  for (const Guild* guild : found) {
    call.Answer["guild_search_ids"].push_back(guild->Id);
    Json& view = GuildInAnswer(call, guild->Id) = GuildToJoin(call, *guild);
    view["my_c_cnt"] = std::ranges::count_if(
        guild->Members, [&](Int member) { return call.Game.PlayerOf(member).Country == call.Me.Country; });
  }
  if (isForAcademy)
    for (const Guild* guild : found) AddTiedGuilds(call.Game, guild->Id, call.Answer);
}

struct GuildSettings {
  std::string Name, Description;
  bool Open;
  Int RequiredLevel;
};

// With no own guild, the settings are for one to be founded. Everything is validated before the
// caller applies it, so a refusal leaves the guild as it was. A required level outside the range
// is clamped rather than refused: -5 becomes 0.
GuildSettings ReadGuildSettings(const Call& call, const Guild* own) {
  GuildSettings settings{
      CleanName(call.Request.Text("name")), Truncate(Trim(call.Request.Text("desc", "")), MaxGuildTextLength),
      call.Request.Flag("is_open"), std::clamp<Int>(call.Request.Number("req_level", 0), 0, MaxLevel)};
  // Counted in code points, not bytes, so "Łąć" passes with its 3 letters although it takes 6
  // bytes in UTF-8.
  if (CodePointCount(settings.Name) < 3) throw Refusal("{{G_NAME_TOO_SHORT}}");
  if (CodePointCount(settings.Name) > MaxGuildNameLength) throw Refusal("This name is too long");
  // The comparison folds case. An edit skips the guild itself, so it can keep its name or change
  // just the capitals.
  for (const auto& [id, guild] : call.Game.World.Guilds) {
    const bool isReplaced = own == nullptr && guild.Members.empty();  // by the new guild
    if (&guild != own && !isReplaced && FoldCase(guild.Name) == FoldCase(settings.Name))
      throw Refusal("{{SERVER-GUILD-NAME-TAKEN}}");
  }
  return settings;
}

void ApplySettings(Guild& guild, GuildSettings settings) {
  guild.Name = std::move(settings.Name);
  guild.Description = std::move(settings.Description);
  guild.Open = settings.Open;
  guild.RequiredLevel = settings.RequiredLevel;
}

std::vector<Int> BannerOf(const Call& call) {
  auto banner = call.Request.List("banner_csv");
  if (banner.size() > 16) throw Refusal("This banner has too many parts");
  return banner;
}

// The caller gets the changes through the answer and the readers through the push. The update
// replaces whole top-level keys, so a "members" object already in the answer is overwritten, not
// merged.
void PushGuildChanges(Call& call, const Guild& guild, const Json& changes, const std::vector<Int>& readers) {
  GuildInAnswer(call, guild.Id).update(changes);
  call.Game.Push(readers, {{"guilds", {{std::to_string(guild.Id), changes}}}}, call.Me.Id);
}

// Opponents show the name and the banner too.
void PushGuildSummary(Call& call, const Guild& guild) {
  PushGuildChanges(call, guild, GuildSummary(call.Game, guild), call.Game.OnlinePlayers());
}

// Season stays 0 for a guild that no player has founded.
struct FoundingState {
  Int Season = 0;

  SAVED_FIELDS(FoundingState, Season)
};

// The new guild replaces the weakest all-bot guild and inherits its battles and some of its members, because a season
// has no free slots.
void CreateGuild(Call& call) {
  Game& game = call.Game;
  // This and the checks down to the search for a guild come before the first change, so a refused
  // founder loses no gems and no guild is touched.
  GuildSettings settings = ReadGuildSettings(call, nullptr);
  auto banner = BannerOf(call);
  if (IsMasterOfOthers(game, call.Me)) throw Refusal("{{SERVER-CANNOT-REMOVE-GUILD-MASTER}}");
  if (call.Me.Gems < GuildCost) throw Refusal("{{I_NOT_ENOUGH_GEMS}}");
  Guild* weakest = nullptr;
  // One that has the name already comes first.
  const auto rank = [&](const Guild& guild) {
    // False sorts before true, so a guild with the chosen name wins whatever its power.
    // ReadGuildSettings has already refused names held by guilds with members, so this can only be
    // an empty one. Taking another guild would leave two with the same name.
    return std::pair(FoldCase(guild.Name) != FoldCase(settings.Name), GuildPower(game, guild));
  };
  for (auto& [id, guild] : game.World.Guilds) {
    // One player among the members protects a guild from being replaced; an empty guild counts as
    // unplayed.
    bool played = std::ranges::any_of(guild.Members, [&](Int member) { return !game.PlayerOf(member).IsBot(); });
    if (!played && (!weakest || rank(guild) < rank(*weakest))) weakest = &guild;
  }
  if (!weakest) throw Refusal("The league is full");
  // Members leave from the end of the list until no more than half of the limit remain, which
  // makes room for the founder and later players.
  while (weakest->Members.size() > MaxGuildMembers / 2)
    LeaveGuild(game, game.PlayerOf(weakest->Members.back()), LeaveReason::Left);
  GenerateOlderChat(game, weakest->Id);  // so that the next login adds none
  // Comes after the older chat has been generated, since those messages would otherwise stay in
  // the new guild's channels.
  for (const auto kind : {Channel::Kind::Guild, Channel::Kind::Cards})
    Messages(game, {kind, weakest->Id}) = Json::object();
  call.Me.Gems -= GuildCost;
  JoinGuild(game, call.Me, *weakest);
  ApplySettings(*weakest, std::move(settings));
  weakest->Banner = std::move(banner);
  weakest->Country = call.Me.Country;
  weakest->Master = call.Me.Id;
  weakest->Deputies.clear();
  // GetGuildHistory reads this to leave out cups from before the founding and the legendary
  // battle.
  weakest->State<FoundingState>().Season = game.World.Season.Number;
  ForgetCups(*weakest);
  EndAcademyTies(game, weakest->Id);
  UnpinChat(game, *weakest);
  // GuildsLeft is keyed by guild id, and the id survives the takeover. Without this, players who
  // had left the old guild would find the new one in their list of guilds left.
  for (auto& [id, player] : game.World.Players) player.GuildsLeft.erase(weakest->Id);  // was another guild
  PushGuildSummary(call, *weakest);
  // Follows the push, whose summary it replaces in the founder's answer with the full view
  // including members.
  GuildInAnswer(call, weakest->Id) = GuildWithMembers(game, *weakest);
}

void EditGuild(Call& call) {
  Guild& guild = OwnGuildAsMaster(call);
  // The settings are read completely before they are applied, so a refused name leaves the
  // description and the other fields unchanged too.
  ApplySettings(guild, ReadGuildSettings(call, &guild));
  PushGuildSummary(call, guild);
}

void SetBanner(Call& call) {
  Guild& guild = OwnGuildAsMaster(call);
  guild.Banner = BannerOf(call);
  PushGuildSummary(call, guild);
}

void Join(Call& call) {
  Guild& guild = call.Game.GuildOf(call.Request.Number("guild_id"));
  // An invitation lifts three conditions: that the guild is open, the required level and the block
  // on rejoining. The check for masters below holds for invited players as well.
  if (!IsInvited(call.Me, guild.Id)) {
    if (!guild.Open) throw Refusal("{{SERVER-GUILD-CLOSED}}");
    if (call.Me.Level < guild.RequiredLevel) throw Refusal("{{SERVER-GUILD-LEVEL}}");
    if (IsRejoinBlocked(call.Game, call.Me, guild)) throw Refusal("{{SERVER-GUILD-REJOIN}}");
  }
  if (IsMasterOfOthers(call.Game, call.Me)) throw Refusal("{{SERVER-CANNOT-REMOVE-GUILD-MASTER}}");
  JoinGuild(call.Game, call.Me, guild);
  GuildInAnswer(call, guild.Id) = GuildWithMembers(call.Game, guild);
  // The caller now belongs to this guild, so its battles come with the same answer.
  for (Int battle : BattlesOf(call.Game, guild.Id))
    AddBattle(call.Game, BattleOf(call.Game, battle), true, call.Answer);
}

void JoinPopupStatus(Call& call) {
  call.Answer["showjoinpopup"] = call.Me.Guild == 0 ? 1 : 0;
}

void GuildsLeft(Call& call) {
  call.Answer["guilds_left"] = Json::array();
  for (auto [guild, when] : call.Me.GuildsLeft) {
    call.Answer["guilds_left"].push_back({{"id", guild}, {"ts", when}});
    AddGuildSummary(call.Game, guild, call.Answer);
  }
}

void GetOtherGuild(Call& call) {
  const Guild& guild = call.Game.GuildOf(call.Request.Number("guild_id"));
  Json& view = GuildInAnswer(call, guild.Id) = GuildToJoin(call, guild);
  // The client sends the members it knows of, and those no longer in the guild are marked for
  // deletion. If it asks about 4 and 7 while the guild has 4 and 8, then 7 gets "del".
  for (Int member : call.Request.List("checkmembers_csv"))
    if (std::ranges::count(guild.Members, member) == 0) view["members"][std::to_string(member)] = {{"del", 1}};
  AddTiedGuilds(call.Game, guild.Id, call.Answer);
}

void GetGuilds(Call& call) {
  call.Answer["guilds"] = Json::object();
  for (Int guild : call.Request.List("gids")) AddGuildSummary(call.Game, guild, call.Answer);
}

// The greatest battle of a guild, from before the first season.
Json LegendaryBattleOf(Game& game, const Guild& guild, Random& past, Json& answer) {
  // The battle is made up from the random source passed in, so the order of the draws is part of
  // the result: moving or adding one changes the battle shown for a guild. Without another guild
  // to play against, the result is null.
  std::vector<Int> rivals;
  for (const auto& [id, other] : game.World.Guilds)
    if (id != guild.Id) rivals.push_back(id);
  if (rivals.empty()) return nullptr;
  const Int rival = past.Pick(rivals), points = past.Between(14, 21);
  // The two sides share the points of all lines, so the rival gets whatever the guild did not win.
  Int all = 0;
  for (Int line = 0; line < LineCount; ++line) all += LinePoints(line);
  AddGuildSummary(game, rival, answer);
  const auto side = [&](Int id, Int won) {
    return Json{{"id", id},
                {"points", won},
                {"score", won * past.Between(75'000, 100'000)},
                {"shields", past.Between(20, 90)},
                {"online", past.Between(12, 24)}};
  };
  const Season& season = game.World.Season;
  // Goes back from the current season's start by the seasons before it: in season 3, two season
  // lengths. The battle is then dated between 20 and 300 days earlier.
  const Int firstSeason = season.Start - (season.Number - 1) * SeasonDays * SecondsPerDay;
  return {{"date", firstSeason - past.Between(20, 300) * SecondsPerDay},
          {"g1", side(guild.Id, points)},
          {"g2", side(rival, all - points)}};
}

void GetGuildHistory(Call& call) {
  const Guild& guild = call.Game.GuildOf(call.Request.Number("id"));
  // Adding the guild id gives each guild its own sequence, and repeated requests draw the same
  // values as long as the seed stays the same.
  const std::uint64_t seed = call.Game.World.Seed + static_cast<std::uint64_t>(guild.Id);
  Random past(seed, "guild history");
  Json divisions = Json::array(), trophies = Json::array(), best = Json::array();
  // For a guild that no player has founded this is 0, so cups from season 0 onwards pass the
  // filter below.
  const Int founded = FoundingSeason(guild);
  for (const Json& cup : CupsView(guild))
    if (cup["s"] >= founded) trophies.push_back(cup);
  for (const auto& [season, result] : std::views::reverse(PastPlacesOf(call.Game, guild))) {
    // A season can add up to three trophies: one for the division and one for each tournament. The
    // tournament's static id is the base plus the place, so second place in "Zone" gives 212 and
    // first in "Global" 221. A place of 0 adds none.
    const auto [division, place, zonePlace, globalPlace] = result;
    divisions.push_back({{"s", season}, {"d", division}});
    // Clients merge the list by position, so every row names its static trophy.
    if (place <= 3) trophies.push_back({{"sid", 0}, {"s", season}, {"d", division}, {"p", place}, {"t", "Season"}});
    // Tournaments: the static data has a trophy for each of the first three places.
    for (auto [kind, first, won] : {std::tuple("Zone", 210, zonePlace), std::tuple("Global", 220, globalPlace)})
      if (won > 0 && won <= 3)
        trophies.push_back({{"sid", first + won}, {"s", season}, {"d", division}, {"p", won}, {"t", kind}});
  }
  // Sorted as a copy, because the guild's own order matters: CreateGuild dismisses members from
  // the end.
  auto members = guild.Members;
  std::ranges::sort(members, std::greater(), [&](Int member) { return call.Game.PlayerOf(member).ShieldsBroken; });
  for (std::size_t at = 0; at < std::min<std::size_t>(3, members.size()); ++at) {
    const Player& player = call.Game.PlayerOf(members[at]);
    const Json seasons = SeasonsOf(call.Game, player);
    // Sums the champion column over the member's seasons.
    Int medals = 0;
    for (const Json& season : seasons) medals += season["v"][ChampionColumn].get<Int>();
    best.push_back(
        {{"pl", player.Id}, {"killed", player.ShieldsBroken}, {"mvps", medals}, {"seasons", seasons.size()}});
    AddPlayer(call.Game, player.Id, call.Answer);
  }
  call.Answer["guild_history"][std::to_string(guild.Id)] = {
      {"trophies", trophies},
      {"top3", best},
      {"divs", divisions},
      {"legendary_battle", founded > 0 ? Json() : LegendaryBattleOf(call.Game, guild, past, call.Answer)}};
}

// Keeps the leaders' requests within their guild by refusing a player who belongs to another one.
Player& RequestedMember(Call& call, const Guild& guild) {
  Player& member = call.Game.PlayerOf(call.Request.Number("member_id"));
  if (member.Guild != guild.Id) throw Refusal("{{SERVER-GUILD-NO-MEMBER}}");
  return member;
}

// Sends fresh views of the given members to the whole guild, so it has to run after their roles
// have changed.
void PushMembers(Call& call, const Guild& guild, std::vector<Int> members) {
  Json changed = Json::object();
  for (Int id : members) changed[std::to_string(id)] = MemberView(call.Game, guild, call.Game.PlayerOf(id));
  PushGuildChanges(call, guild, {{"members", changed}}, guild.Members);
}

void GiveOwner(Call& call) {
  Guild& guild = OwnGuildAsMaster(call);
  Int successor = RequestedMember(call, guild).Id;
  guild.Master = successor;
  // Keeps the new master from also being listed as a deputy, which would use up one of the
  // deputies' places. The former master does not become a deputy in exchange.
  std::erase(guild.Deputies, successor);
  call.Game.Push(successor, PostGuildEvent(call.Game, guild, successor, "PlayerPromotedToGm"));
  PushMembers(call, guild, {successor, call.Me.Id});
  // Comes after the change of master, because the applications are dropped if the guild is now led
  // by bots and are otherwise sent to the successor.
  HandOverApplications(call.Game, guild, successor);
}

void MakeDeputy(Call& call) {
  Guild& guild = OwnGuildAsMaster(call);
  Int deputy = RequestedMember(call, guild).Id;
  // Stops a deputy from being listed twice, which would fill both places with one member.
  if (IsLeader(guild, deputy)) throw Refusal("This member is already a leader");
  if (guild.Deputies.size() >= MaxDeputies) throw Refusal("{{T_TOO_MANY_DEPUTIES}}");
  guild.Deputies.push_back(deputy);
  call.Game.Push(deputy, PostGuildEvent(call.Game, guild, deputy, "PlayerPromotedToDeputy"));
  PushMembers(call, guild, {deputy});
  HandOverApplications(call.Game, guild, deputy);
}

void DemoteDeputy(Call& call) {
  Guild& guild = OwnGuildAsMaster(call);
  Int deputy = RequestedMember(call, guild).Id;
  // The number of erased entries doubles as the check: 0 means that the member was no deputy, and
  // nothing has changed yet.
  if (std::erase(guild.Deputies, deputy) == 0) throw Refusal("This member is not a deputy");
  PushMembers(call, guild, {deputy});
  call.Game.MarkChanged(deputy);
}

// Also used by members to leave the guild.
void RemoveMember(Call& call) {
  // Taken before LeaveGuild, so the answer below still describes the guild that was left when
  // members remove themselves.
  Guild& guild = call.Game.GuildOf(call.Me);
  Player& member = RequestedMember(call, guild);
  bool itself = member.Id == call.Me.Id;
  // Members may remove themselves, the master may remove anyone in the guild, and a deputy just
  // those who are not leaders.
  bool may = itself || guild.Master == call.Me.Id || (IsDeputy(guild, call.Me.Id) && !IsLeader(guild, member.Id));
  if (!may) throw Refusal("{{SERVER-GUILD-LEADERS}}");
  LeaveGuild(call.Game, member, itself ? LeaveReason::Left : LeaveReason::Removed);
  PushPlayer(call.Game, member);
  Json& view = GuildInAnswer(call, guild.Id) = GuildSize(call.Game, guild);
  view["members"] = {{std::to_string(member.Id), {{"del", 1}}}};
}

const FeatureRegistration GuildsFeature({.Name = "guild",
                                         .Tasks = {{"guild/search", SearchGuilds},
                                                   {"guild/takeover", CreateGuild},
                                                   {"guild/edit", EditGuild},
                                                   {"guild/setbanner", SetBanner},
                                                   {"guild/join", Join},
                                                   {"guild/joinpopupstatus", JoinPopupStatus},
                                                   {"guild/leftlist", GuildsLeft},
                                                   {"guild/getotherguild", GetOtherGuild},
                                                   {"guild/guildsinfo", GetGuilds},
                                                   {"guild/gethistory", GetGuildHistory},
                                                   {"guild/giveowner", GiveOwner},
                                                   {"guild/makedeputy", MakeDeputy},
                                                   {"guild/demotedeputy", DemoteDeputy},
                                                   {"guild/removemember", RemoveMember}}});

}  // namespace

// Lies outside the unnamed namespace so that other guild code can ask for it; 0 means that no
// player founded the guild.
Int FoundingSeason(const Guild& guild) {
  return guild.State<FoundingState>().Season;
}

}  // namespace Server
