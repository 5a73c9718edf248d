/*
 * Answers the client's requests about guilds. The handlers named in the table at the end read
 * their arguments from call.Ask, throw Refusal when a rule forbids the request, and write what the
 * client shall see into call.Answer, where guild data lies under "guilds" by id. Membership
 * changes through JoinGuild and LeaveGuild, called after the checks here. Edits and changes of
 * rank go through TellGuild, which serves both the caller and the other members. Applications wait
 * in the game's notes and invitations in the invited player's notes, until a later request accepts
 * or drops them.
 */
#include <algorithm>

#include "server/base/Text.h"
#include "server/game/Battles.h"
#include "server/game/Chats.h"
#include "server/game/Guilds.h"
#include "server/game/Rules.h"
#include "server/game/Seasons.h"

// Finding, joining and running a guild.

namespace Server {

namespace {

constexpr std::size_t kResults = 20, kLongestName = 24, kLongestText = 200;

// JSON objects take only strings as keys, so an id is written in decimal: 42 becomes "42".
std::string Key(Int id) {
  return std::to_string(id);
}

// Indexing creates what is absent, so a caller can assign to the result or update it without
// preparing the answer first. An assignment replaces what was told about this guild before.
Json& Told(Call& call, Int guild) {
  return call.Answer["guilds"][Key(guild)];
}

// With words to look for, the name alone decides, so closed and full guilds are found too. Without
// words, the search offers guilds that are open and have a free place.
void Search(Call& call) {
  std::string query = Lower(Trim(call.Ask.Text("query", ""))), country = call.Ask.Text("country", "");
  std::vector<const Guild*> found;
  for (const auto& [id, guild] : call.Game.World.Guilds) {
    // Guilds without members never show up. An empty country lets guilds of all countries through.
    if (guild.Members.empty() || (!country.empty() && guild.Country != country)) continue;
    if (query.empty() ? guild.Open && guild.Members.size() < kGuildMembers
                      : Lower(guild.Name).find(query) != query.npos)
      found.push_back(&guild);
  }
  // Strongest first. The sort is stable, so guilds of equal power keep the order in which the loop
  // above found them.
  std::ranges::stable_sort(found, std::greater(), [&](const Guild* guild) { return Power(call.Game, *guild); });
  // Cutting has to follow the sorting, or the list would hold the first 20 found instead of the 20
  // strongest.
  if (found.size() > kResults) found.resize(kResults);
  call.Answer["guild_search_ids"] = Json::array();
  // Both containers are set up front, so a search without a match still answers with an empty list
  // and an empty object instead of null or nothing.
  call.Answer["guilds"] = Json::object();
  for (const Guild* guild : found) {
    // The cards are keyed by id and carry no ranking, so this list holds the order of the results.
    call.Answer["guild_search_ids"].push_back(guild->Id);
    AddGuildCard(call.Game, guild->Id, call.Answer);
  }
}

// What the master may write about a guild, gathered and checked as a whole before any of it
// reaches the guild.
struct Look {
  std::string Name, Description;
  bool Open;
  Int RequiredLevel;
};

// Throws when the name breaks a rule, so whoever gets a Look back may use it as it is. The own
// guild is the one whose present name doesn't count as taken; null means that all names count.
Look ReadLook(const Call& call, const Guild* own) {
  // The name is trimmed before its letters are counted, so blanks around it don't help to reach
  // three. A long description is cut silently, and a level out of range is moved to the nearest
  // bound: 0 becomes 1.
  Look look{Trim(call.Ask.Text("name")), Clip(Trim(call.Ask.Text("desc", "")), kLongestText), call.Ask.Flag("is_open"),
            std::clamp<Int>(call.Ask.Number("req_level", 1), 1, kHighestLevel)};
  if (Letters(look.Name) < 3 || Letters(look.Name) > kLongestName) throw Refusal("A name has 3 to 24 letters");
  // The loop binds references, so &guild is the address of the guild in the world and can be
  // compared with own. With copies, an edit that keeps the name would be refused. Case makes no
  // difference: "Foxes" blocks "foxes".
  for (const auto& [id, guild] : call.Game.World.Guilds)
    if (&guild != own && Lower(guild.Name) == Lower(look.Name)) throw Refusal("Another guild has this name");
  return look;
}

// Shared by founding and editing. Banner, country and ranks are left alone, so Create sets them
// itself.
void Wear(Guild& guild, Look look) {
  guild.Name = std::move(look.Name);
  guild.Description = std::move(look.Description);
  guild.Open = look.Open;
  guild.RequiredLevel = look.RequiredLevel;
}

// Throws before the caller has changed anything: 16 parts pass, 17 are refused.
std::vector<Int> BannerOf(const Call& call) {
  auto banner = call.Ask.List("banner_csv");
  if (banner.size() > 16) throw Refusal("This banner has too many parts");
  return banner;
}

// The new guild takes the place of the weakest one without players, with its battles and those members who stay: a
// season has no empty places, and nobody wants to begin alone.
void Create(Call& call) {
  Game& game = call.Game;
  // Name, banner, price and the search for a place come before the first change, so a refusal by
  // one of them leaves gems and guilds as they were. With null, even the name of the guild about
  // to be replaced counts as taken.
  Look look = ReadLook(call, nullptr);
  auto banner = BannerOf(call);
  if (call.Me.Gems < kGuildCost) throw Refusal("You need more gems");
  Guild* weakest = nullptr;
  for (auto& [id, guild] : game.World.Guilds) {
    // One member who is no bot protects the guild. A guild without members has nobody to protect
    // it and may be taken.
    bool played = std::ranges::any_of(guild.Members, [&](Int member) { return !game.PlayerOf(member).IsBot(); });
    // Only a strictly weaker guild replaces the candidate, so among equals the first one found is
    // taken.
    if (!played && (!weakest || Power(game, guild) < Power(game, *weakest))) weakest = &guild;
  }
  if (!weakest) throw Refusal("The league is full");
  // At most half of the places stay filled, rounded down, which leaves room for the founder and
  // for others. Members go from the end of the list, and the loop ends because LeaveGuild takes
  // them out of it.
  while (weakest->Members.size() > kGuildMembers / 2)
    LeaveGuild(game, game.PlayerOf(weakest->Members.back()), Farewell::Left);
  call.Me.Gems -= kGuildCost;
  JoinGuild(game, call.Me, *weakest);
  Wear(*weakest, std::move(look));
  weakest->Banner = std::move(banner);
  weakest->Country = call.Me.Country;
  // The ranks of the old guild end here. Without this its master and deputies, who may be among
  // those who stay, would go on leading it.
  weakest->Master = call.Me.Id;
  weakest->Deputies.clear();
  Told(call, weakest->Id) = GuildWithMembers(game, *weakest);
}

// The caller gets the changes in the answer, the members by a message of the same shape. The
// update replaces whole keys at the top level: new "members" displace those told before, while
// keys not named in the changes stay.
void TellGuild(Call& call, const Guild& guild, const Json& changes) {
  Told(call, guild.Id).update(changes);
  call.Game.Tell(guild.Members, {{"guilds", {{Key(guild.Id), changes}}}}, call.Me.Id);
}

// The gate for edits, the banner and the ranks. It returns the guild in the world itself, so what
// a caller writes into it takes effect at once.
Guild& OwnAsMaster(Call& call) {
  Guild& guild = call.Game.GuildOf(call.Me);
  if (guild.Master != call.Me.Id) throw Refusal("Only the guild master can do this");
  return guild;
}

void Edit(Call& call) {
  Guild& guild = OwnAsMaster(call);
  // ReadLook runs first and may throw, in which case Wear isn't reached and the guild keeps its
  // old look. Passing the guild lets the master change the description and keep the name.
  Wear(guild, ReadLook(call, &guild));
  TellGuild(call, guild, GuildCard(call.Game, guild));
}

void SetBanner(Call& call) {
  Guild& guild = OwnAsMaster(call);
  // A banner that is refused throws before the assignment, so the old one stays.
  guild.Banner = BannerOf(call);
  TellGuild(call, guild, {{"banner", guild.Banner}});
}

// Invitations lie with the invited player, applications with the guild.
Json& Invitations(Player& player) {
  Json& list = player.Notes["invitations"];
  // A player who was never invited has null here. Turning it into an array lets callers append to
  // it, and the client gets [] instead of null.
  if (list.is_null()) list = Json::array();
  return list;
}

// An invitation opens a closed guild and also lifts the level rule; without one, both rules hold.
void Join(Call& call) {
  Guild& guild = call.Game.GuildOf(call.Ask.Number("guild_id"));
  Json& invitations = Invitations(call.Me);
  bool invited = std::ranges::any_of(invitations, [&](const Json& one) { return one["to_guild"]["id"] == guild.Id; });
  if (!invited && !guild.Open) throw Refusal("This guild chooses its members: send an application");
  if (!invited && call.Me.Level < guild.RequiredLevel) throw Refusal("Your level is too low for this guild");
  // Comes before the invitations are cleared, so that a join that throws doesn't use them up.
  JoinGuild(call.Game, call.Me, guild);
  // Several members may have invited the same player, so all invitations to this guild go at once
  // and those to other guilds stay. The assignment below writes through the reference into the
  // player's notes.
  Json left = Json::array();
  for (const auto& one : invitations)
    if (one["to_guild"]["id"] != guild.Id) left.push_back(one);
  invitations = left;
  Told(call, guild.Id) = GuildWithMembers(call.Game, guild);
  // The newcomer hasn't followed this guild's battles so far, so they come along with the answer.
  for (Int battle : BattlesOf(call.Game, guild.Id))
    AddBattle(call.Game, BattleOf(call.Game, battle), true, call.Answer);
}

// A player can have one application waiting with each guild, and may ask the same guild again once
// it has been handled.
void Apply(Call& call) {
  Guild& guild = call.Game.GuildOf(call.Ask.Number("guild_id"));
  if (call.Me.Guild == guild.Id) throw Refusal("You are a member already");
  Json& applications = call.Game.Notes("guild")["applications"][Key(guild.Id)];
  for (const auto& [id, one] : applications.items())
    if (one["p"] == call.Me.Id) throw Refusal("You have asked this guild already");
  Int id = call.Game.NewId();
  Json entry = {{"p", call.Me.Id},
                {"g", guild.Id},
                {"ts", call.Game.Now()},
                {"m", Clip(Trim(call.Ask.Text("message", "")), kLongestText)}};
  applications[Key(id)] = entry;
  // Only members for whom Leads holds get the news, the same test that Applications makes before
  // it lets somebody read or decide.
  for (Int member : guild.Members)
    if (Leads(guild, member)) {
      // The entry names the applicant only by id, so the player's data travels in the same
      // message.
      Json news = {{"guild_applications", {{Key(id), entry}}}};
      AddPlayer(call.Game, call.Me.Id, news);
      call.Game.Tell(member, news);
    }
  call.Answer["application_id"] = id;
  Told(call, guild.Id) = {{"application_sent", 1}};
}

// The gate for reading and deciding applications. Null becomes an empty object, because a guild
// that nobody has asked yet still needs a list to show.
Json& Applications(Call& call) {
  const Guild& guild = call.Game.GuildOf(call.Me);
  if (!Leads(guild, call.Me.Id)) throw Refusal("Only the heads of the guild can do this");
  Json& applications = call.Game.Notes("guild")["applications"][Key(guild.Id)];
  if (applications.is_null()) applications = Json::object();
  return applications;
}

void GetApplications(Call& call) {
  call.Answer["guild_applications"] = Applications(call);
  for (const auto& [id, one] : call.Answer["guild_applications"].items()) AddPlayer(call.Game, one["p"], call.Answer);
}

void HandleApplication(Call& call) {
  Json& applications = Applications(call);
  std::string id = Key(call.Ask.Number("application_id")), action = call.Ask.Text("action");
  if (action != "accept" && action != "reject") throw Refusal("Accept it or reject it");
  // Several heads can see the same application, so another one may have decided it in the
  // meantime.
  if (!applications.contains(id)) throw Refusal("This application is gone");
  Player& applicant = call.Game.PlayerOf(applications[id]["p"].get<Int>());
  if (action == "accept") {
    Guild& guild = call.Game.GuildOf(call.Me);
    // The application is erased only after this call, so it stays in the list if joining throws.
    JoinGuild(call.Game, applicant, guild);
    // "m" is read after the join and so counts the new member. Only that member's entry is sent,
    // not the whole guild.
    Told(call, guild.Id) = {{"m", guild.Members.size()},
                            {"members", {{Key(applicant.Id), MemberOf(call.Game, guild, applicant)}}}};
  }
  applications.erase(id);
  // "del" tells the client to drop the entry, whichever way it was decided: application 7 gives
  // {"7": {"del": 1}}.
  call.Answer["guild_applications"] = {{id, {{"del", 1}}}};
}

void GetInvitations(Call& call) {
  call.Answer["invitation_list"] = Invitations(call.Me);
  // An invitation holds nothing but ids of guild and sender, so the card and the player are added
  // for each.
  for (const auto& one : Invitations(call.Me)) {
    AddGuildCard(call.Game, one["to_guild"]["id"], call.Answer);
    AddPlayer(call.Game, one["from_user"]["id"], call.Answer);
  }
}

void Invite(Call& call) {
  const Guild& guild = call.Game.GuildOf(call.Me);
  Player& invited = call.Game.PlayerOf(call.Ask.Number("player_id"));
  if (invited.Guild == guild.Id) throw Refusal("This player is a member already");
  Json invitation = {{"invitation_id", call.Game.NewId()},
                     {"from_user", {{"id", call.Me.Id}}},
                     {"to_guild", {{"id", guild.Id}}},
                     {"m", Clip(Trim(call.Ask.Text("message", "")), kLongestText)},
                     {"is_auto", 0}};
  // Stored with the player before the news goes out, so GetInvitations shows it later as well.
  // Join finds it here and lets the player past its open and level rules.
  Invitations(invited).push_back(invitation);
  Json news = {{"new_invitation", invitation}};
  AddGuildCard(call.Game, guild.Id, news);
  AddPlayer(call.Game, call.Me.Id, news);
  call.Game.Tell(invited.Id, news);
  call.Answer["invitation_status"] = "";
}

// An id that isn't in the list changes nothing, and the client gets the same list back.
void RejectInvitation(Call& call) {
  Int id = call.Ask.Number("invitation_id");
  Json left = Json::array();
  for (const auto& one : Invitations(call.Me))
    if (one["invitation_id"] != id) left.push_back(one);
  // Assignments run from right to left: the player's notes are replaced first, then copied into
  // the answer.
  call.Answer["invitation_list"] = Invitations(call.Me) = left;
}

void JoinPopupStatus(Call& call) {
  // A guild id of 0 marks a player who is in no guild.
  call.Answer["showjoinpopup"] = call.Me.Guild == 0 ? 1 : 0;
}

void GuildsLeft(Call& call) {
  call.Answer["guilds_left"] = Json::array();
  for (auto [guild, when] : call.Me.GuildsLeft) {
    call.Answer["guilds_left"].push_back({{"id", guild}, {"ts", when}});
    AddGuildCard(call.Game, guild, call.Answer);
  }
}

void GetOther(Call& call) {
  const Guild& guild = call.Game.GuildOf(call.Ask.Number("guild_id"));
  Json& told = Told(call, guild.Id) = GuildWithMembers(call.Game, guild);
  // The client names the members it knows, and those who are gone come back with "del". If it
  // names 5 and 9 and only 5 is still a member, 9 is marked.
  for (Int member : call.Ask.List("checkmembers_csv"))
    if (std::ranges::count(guild.Members, member) == 0) told["members"][Key(member)] = {{"del", 1}};
}

void GetSome(Call& call) {
  call.Answer["guilds"] = Json::object();
  for (Int guild : call.Ask.List("gids")) AddGuildCard(call.Game, guild, call.Answer);
}

// Past seasons are drawn, not remembered. The dice start from the world's seed and the guild's id,
// so the same guild in the same state gets the same past at each request. A draw added or moved
// here changes all draws after it.
void GetHistory(Call& call) {
  const Guild& guild = call.Game.GuildOf(call.Ask.Number("id"));
  Dice past(call.Game.World.Seed + static_cast<std::uint64_t>(guild.Id), "guild history");
  Json divisions = Json::array(), trophies = Json::array(), best = Json::array();
  Int division = guild.Division;
  // Runs backwards from the season before the current one: in season 4 it covers 3, 2 and 1, in
  // season 1 nothing.
  for (Int season = call.Game.World.Season.Number - 1; season > 0; --season) {
    Int place = past.Between(1, kGuildsInDivision);
    divisions.push_back({{"s", season}, {"d", division}});
    if (place <= 3) trophies.push_back({{"sid", place}, {"s", season}, {"d", division}, {"p", place}, {"t", "Season"}});
    // Going back one season moves the guild by one division at most, and the clamp holds it at the
    // ends: a draw of -1 in division 1 leaves it in 1.
    division = std::clamp<Int>(division + past.Between(-1, 1), 1, kDivisions);
  }
  // A copy, because sorting the guild's own list would change who leaves first in Create.
  auto members = guild.Members;
  std::ranges::sort(members, std::greater(), [&](Int member) { return call.Game.PlayerOf(member).ShieldsBroken; });
  for (std::size_t at = 0; at < std::min<std::size_t>(3, members.size()); ++at) {
    const Player& player = call.Game.PlayerOf(members[at]);
    // "mvps" follows from the level by whole division: level 20 gives 2, a level below 8 gives 0.
    best.push_back({{"pl", player.Id},
                    {"killed", player.ShieldsBroken},
                    {"mvps", player.Level / 8},
                    {"seasons", past.Between(1, 6)}});
    AddPlayer(call.Game, player.Id, call.Answer);
  }
  call.Answer["guild_history"][Key(guild.Id)] = {{"trophies", trophies}, {"top3", best}, {"divs", divisions}};
}

// Refuses players of other guilds, so the callers can't give a rank to, or remove, somebody from
// outside.
Player& Member(Call& call, const Guild& guild) {
  Player& member = call.Game.PlayerOf(call.Ask.Number("member_id"));
  if (member.Guild != guild.Id) throw Refusal("This player is no member of your guild");
  return member;
}

// Reads the members as they are now, so it has to be called after the ranks have changed.
void TellMembers(Call& call, const Guild& guild, std::vector<Int> members) {
  Json changed = Json::object();
  for (Int id : members) changed[Key(id)] = MemberOf(call.Game, guild, call.Game.PlayerOf(id));
  TellGuild(call, guild, {{"members", changed}});
}

void GiveOwner(Call& call) {
  Guild& guild = OwnAsMaster(call);
  Int heir = Member(call, guild).Id;
  guild.Master = heir;
  // The master is never listed as a deputy too, so an heir who was one loses that entry. The
  // former master gets no new rank, and both entries are told below.
  std::erase(guild.Deputies, heir);
  Announce(call.Game, guild, heir, "PlayerPromotedToGm");
  TellMembers(call, guild, {heir, call.Me.Id});
}

void MakeDeputy(Call& call) {
  Guild& guild = OwnAsMaster(call);
  Int deputy = Member(call, guild).Id;
  // Keeps the master out of the list of deputies and each deputy in it only once.
  if (Leads(guild, deputy)) throw Refusal("This member has a rank already");
  guild.Deputies.push_back(deputy);
  Announce(call.Game, guild, deputy, "PlayerPromotedToDeputy");
  TellMembers(call, guild, {deputy});
}

void DemoteDeputy(Call& call) {
  Guild& guild = OwnAsMaster(call);
  Int deputy = Member(call, guild).Id;
  // Check and removal in one step: std::erase returns how many entries it took out, and 0 means
  // that there was no such deputy.
  if (std::erase(guild.Deputies, deputy) == 0) throw Refusal("This member is no deputy");
  TellMembers(call, guild, {deputy});
}

// Members leave by removing themselves.
void RemoveMember(Call& call) {
  Guild& guild = call.Game.GuildOf(call.Me);
  Player& member = Member(call, guild);
  bool itself = member.Id == call.Me.Id;
  // Anybody may leave, the master may remove anybody, and a deputy only members without a rank.
  bool may = itself || guild.Master == call.Me.Id || (IsDeputy(guild, call.Me.Id) && !Leads(guild, member.Id));
  if (!may) throw Refusal("You cannot remove this member");
  LeaveGuild(call.Game, member, itself ? Farewell::Left : Farewell::Removed);
  // The count is read after LeaveGuild, so it no longer includes the one who left.
  Told(call, guild.Id) = {{"m", guild.Members.size()}, {"members", {{Key(member.Id), {{"del", 1}}}}}};
}

// Built when the program starts. Being const in an unnamed namespace, it belongs to this file
// alone, so other rooms can use the same name for theirs.
const OpenRoom kRoom({.Name = "guild",
                      .Tasks = {{"guild/search", Search},
                                {"guild/takeover", Create},
                                {"guild/edit", Edit},
                                {"guild/setbanner", SetBanner},
                                {"guild/join", Join},
                                {"guild/applicationcreate", Apply},
                                {"guild/applicationsget", GetApplications},
                                {"guild/applicationhandle", HandleApplication},
                                {"player/invitationgetlist", GetInvitations},
                                {"player/invitetoguild", Invite},
                                {"player/rejectinvitationtoguild", RejectInvitation},
                                {"guild/joinpopupstatus", JoinPopupStatus},
                                {"guild/leftlist", GuildsLeft},
                                {"guild/getotherguild", GetOther},
                                {"guild/guildsinfo", GetSome},
                                {"guild/gethistory", GetHistory},
                                {"guild/giveowner", GiveOwner},
                                {"guild/makedeputy", MakeDeputy},
                                {"guild/demotedeputy", DemoteDeputy},
                                {"guild/removemember", RemoveMember}}});

}  // namespace

}  // namespace Server
