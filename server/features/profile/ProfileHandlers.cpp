/*
 * Shows and searches players, changes their skins and profile text, links platform accounts and
 * deletes players. Links live in the world state as a map from digest to player, while each player
 * carries a bit mask of linked platforms. A link counts only if both agree, so code that changes
 * one must keep the other in step. Deletion takes two steps: the request sets a date and drops the
 * links at once, and a tick later empties the record. The functions at the end give other features
 * the same digest and lookup for Facebook.
 */
#include <algorithm>
#include <array>

#include "server/base/Secrets.h"
#include "server/base/Text.h"
#include "server/features/accounts/Accounts.h"
#include "server/features/guilds/Guilds.h"
#include "server/features/profile/PlatformLinks.h"
#include "server/features/seasons/Seasons.h"
#include "server/features/tournaments/Tournaments.h"
#include "server/game/Rules.h"

// Player profiles, skins and linked platform accounts.

namespace Server {

namespace {

constexpr std::size_t MaxProfilesPerRequest = 200, MaxPlayerResults = 30, MaxInstallations = 5;

struct ProfileState {
  // Oldest first; RecordInstallation drops ids from the front.
  std::vector<std::string> Installations;
  // Has a value once the player has rated, even with 0 stars. OwnProfile reports only whether
  // there is one.
  std::optional<Int> Rating;  // stars
  Int DeleteAt = 0;           // 0 unless the player has asked to delete the account
  // Set by Delete. It keeps the tick from deleting the player again and hides the player from
  // searches.
  bool IsDeleted = false;

  SAVED_FIELDS(ProfileState, Installations, Rating, DeleteAt, IsDeleted)
};

struct PlatformLinksState {
  std::map<std::string, Int> Players;  // by PlatformDigest
  // A digest does not reveal its platform, so the bit is kept beside it. An entry may outlast its
  // link; isLink reads it only for digests that are still in Players.
  std::map<std::string, Int> Bits;     // of the platforms, by PlatformDigest

  SAVED_FIELDS(PlatformLinksState, Players, Bits)
};

void GetProfile(Call& call) {
  const Player& other = call.Game.PlayerOf(call.Request.Number("id"));
  AddPlayerWithGuild(call.Game, other.Id, call.Answer);
  // Only players of the same guild get the member view. The null check covers players without a
  // guild.
  if (const auto guild = call.Game.FindGuild(other.Guild); guild && other.Guild == call.Me.Guild)
    call.Answer["guilds"][std::to_string(guild->Id)]["members"] = {
        {std::to_string(other.Id), MemberView(call.Game, *guild, other)}};
  bool invited = IsInvited(other, call.Me.Guild);
  call.Answer["profile"] = {{"invitation_exists", invited ? 1 : 0}};
}

void GetProfiles(Call& call) {
  auto ids = call.Request.List("pids");
  if (ids.size() > MaxProfilesPerRequest) throw Refusal("Too many players requested");
  // Created before the loop, so the member is there even when the list of ids is empty.
  call.Answer["pinfo"] = Json::object();
  for (Int id : ids) AddPlayerWithGuild(call.Game, id, call.Answer);
}

void GetPlayerHistory(Call& call) {
  const Player& player = call.Game.PlayerOf(call.Request.Number("id"));
  const Json seasons = SeasonsOf(call.Game, player);
  call.Answer["player_history"][std::to_string(player.Id)] = seasons;
  AddGuildSummary(call.Game, player.Guild, call.Answer);
  // The player may have been in other guilds in past seasons, so their summaries are needed
  // besides that of the current guild.
  for (const auto& season : seasons) AddGuildSummary(call.Game, season["g"], call.Answer);
  AddTournamentHistory(player, call.Answer);
}

void SetInfo(Call& call) {
  // Trimming comes first, so surrounding spaces do not use up the limit. A missing field clears
  // the text.
  call.Me.Info = Truncate(Trim(call.Request.Text("info", "")), 200);
}

void SearchPlayers(Call& call) {
  std::string name = FoldCase(CleanName(call.Request.Text("name")));
  Json rows = Json::array();
  // Names under three code points skip the scan and end as too_short below.
  if (CodePointCount(name) >= 3)
    for (const auto& [id, player] : call.Game.World.Players) {
      // The text may occur anywhere in the name, in upper or lower case. After 30 rows the loop
      // runs on without adding, so the result is the first 30 matches in the order of the map.
      if (FoldCase(player.Name).find(name) == name.npos || rows.size() == MaxPlayerResults) continue;
      if (player.State<ProfileState>().IsDeleted) continue;
      rows.push_back({{"id", id},
                      {"name", player.Name},
                      {"lvl", player.Level},
                      {"guild", player.Guild},
                      {"cc", player.Country},
                      {"av", player.AvatarSince}});
      AddPlayerWithGuild(call.Game, id, call.Answer);
    }
  call.Answer["player_search_result"] = CodePointCount(name) < 3 ? "too_short" : rows.empty() ? "not_found" : "ok";
  call.Answer["player_search_rows"] = rows;
}

// Some skins are available to everyone; the rest are unlocked by an item.
bool OwnsSkin(const Game& game, const Player& player, Int skin, const Json& entry) {
  if (entry.value("is", false)) return true;
  // The static data names the skin in the entry of the item that unlocks it, so the entry of each
  // held item has to be looked up.
  return std::ranges::any_of(player.Items, [&](const auto& held) {
    return game.StaticData.Entry("static_items", held.first).value("skin", Int{0}) == skin;
  });
}

void EquipSkin(Call& call) {
  Int skin = call.Request.Number("skin_id");
  const auto& skins = call.Game.StaticData.Entries("static_externalskins");
  auto entry = skins.find(std::to_string(skin));
  // The test for the end has to come first, because entry may not be dereferenced otherwise.
  if (entry == skins.end() || !OwnsSkin(call.Game, call.Me, skin, entry->second))
    throw Refusal("You do not own this skin");
  // Skins and frames share one table and one request. The flag picks the slot to fill, and the
  // other slot stays as it was.
  const bool isFrame = entry->second.value("frame", false);
  (isFrame ? call.Me.Frame : call.Me.Skin) = skin;
  PushPlayer(call.Game, call.Me);
  if (!isFrame) ReportActivity(call.Game, call.Me, "change skin");
}

void ResolveItem(Call& call) {
  Int item = call.Request.Number("item_id");
  call.Answer["predefined_items"] = {{std::to_string(item), SkinOfSurprise(call.Game, call.Me, item)}};
}

struct Platform {
  const char* Key;
  // Each platform has its own power of two, so the links of a player combine into one number:
  // Apple and Facebook give 5.
  Int Bit;
};
// Named apart from the table because the Facebook functions at the end need it alone.
constexpr Platform Facebook = {"facebook_id", 4};
constexpr Platform Platforms[] = {{"apple_id", 1}, {"google_id", 2}, Facebook};

// A platform id belongs to at most one player. Only its digest is stored, because the id is enough to log in.
std::string PlatformDigest(std::string_view key, const std::string& id) {
  // The key is part of the digest, so the same id on two platforms gives different digests. An
  // empty id stays empty, and LinkPlatform never stores a link for one.
  return id.empty() ? id : Digest(std::string(key) + " " + id);
}

std::string PlatformDigest(const Request& request, const Platform& platform) {
  return PlatformDigest(platform.Key, request.Text(platform.Key, ""));
}

// Returns the id of the player who is linked, or 0.
Int LinkedPlayer(const Game& game, const Platform& platform, const std::string& digest) {
  const auto& links = game.World.State<PlatformLinksState>().Players;
  const auto link = links.find(digest);
  if (link == links.end()) return 0;
  const auto player = game.World.Players.find(link->second);
  const bool isLinked = player != game.World.Players.end() && (player->second.Platforms & platform.Bit);
  return isLinked ? link->second : 0;  // the player may have unlinked it since
}

Player* LinkedPlayer(const AnonymousCall& call, const Platform& platform) {
  return call.Game.FindPlayer(LinkedPlayer(call.Game, platform, PlatformDigest(call.Request, platform)));
}

// The id "NULL" unlinks a platform.
void LinkPlatform(Call& call) {
  // Each platform in the request goes into one of these lists. Absent ones go into neither and
  // keep their links.
  std::vector<const Platform*> linked, unlinked;
  for (const auto& platform : Platforms)
    if (const std::string id = call.Request.Text(platform.Key, ""); !id.empty())
      (id == "NULL" ? unlinked : linked).push_back(&platform);
  if (linked.empty() && unlinked.empty()) throw Refusal("No account was specified");
  // This pass only looks, so asking for confirmation leaves the links as they are, including those
  // to be removed. The question arises when an account belongs to another player.
  for (const Platform* platform : linked)
    if (const Player* before = LinkedPlayer(call, *platform);
        before && before != &call.Me && !call.Request.Flag("confirm")) {
      call.Answer["set_platform_id"] = "need-confirm";
      return;
    }
  auto& links = call.Game.World.State<PlatformLinksState>();
  // A player can have linked several accounts of one platform.
  const auto isLink = [&links](Int player, Int bit) {
    return [&links, player, bit](const auto& link) {
      // Searching with find instead of the index operator adds no entry for an unknown digest. A
      // digest without a recorded bit matches no platform.
      const auto known = links.Bits.find(link.first);
      return link.second == player && known != links.Bits.end() && known->second == bit;
    };
  };
  for (const Platform* platform : unlinked) {
    // Removes all accounts of this platform that the player has linked, so that none remains once
    // the bit is cleared.
    std::erase_if(links.Players, isLink(call.Me.Id, platform->Bit));
    call.Me.Platforms &= ~platform->Bit;
  }
  for (const Platform* platform : linked) {
    // Has to be looked up before the map is overwritten; afterwards the former owner could no
    // longer be found.
    Player* before = LinkedPlayer(call, *platform);
    const std::string digest = PlatformDigest(call.Request, *platform);
    // Assigning replaces a former owner, which keeps each account with a single player.
    links.Players[digest] = call.Me.Id;
    links.Bits[digest] = platform->Bit;
    call.Me.Platforms |= platform->Bit;
    if (!before || before == &call.Me) continue;
    // The former owner keeps the bit while another account of this platform is linked: of two
    // Google accounts, losing one leaves bit 2 set. The map already names the new owner here, so
    // the lost account does not count.
    if (std::ranges::any_of(links.Players, isLink(before->Id, platform->Bit))) continue;
    before->Platforms &= ~platform->Bit;
    // The former owner did not send this request, so that player has to be marked separately.
    call.Game.MarkChanged(before->Id);
  }
  call.Answer["set_platform_id"] = "ok";
}

// The platform id is trusted without verification: this local server has no sign-in service to ask. An unknown id is
// answered without a login; the client then creates a player and links it.
void LoginByPlatform(AnonymousCall& call) {
  // The platforms are tried in the order of the table and the first linked one wins: with both an
  // Apple and a Google id, the player linked to the Apple id is logged in.
  for (const auto& platform : Platforms) {
    Player* player = LinkedPlayer(call, platform);
    if (!player) continue;
    std::string token = NewToken();
    // The token has to be added to the player before the client can log in with it.
    call.Game.AddToken(*player, token);
    call.Answer["login"] = {{"id", player->Id}, {"token", token}};
    return;
  }
}

// A Facebook id is public, so it needs one of its user's tokens. Requests carry no proof for the other platforms.
bool OwnsPlatformId(const Request& request, const Platform& platform) {
  if (std::string_view(platform.Key) != "facebook_id") return true;
  return std::ranges::any_of(std::array{"fb_tkn", "fb_tkn_auth"}, [&](const char* key) {
    std::string token = request.Text(key, "");
    return token.substr(0, token.find(':')) == request.Text(platform.Key, "");
  });
}

void GetByPlatform(AnonymousCall& call) {
  Json accounts = Json::object();
  for (const auto& platform : Platforms) {
    if (call.Request.Text(platform.Key, "").empty()) continue;
    // The part before the underscore names the account: google_id becomes google, and its token
    // goes into google_game_token.
    std::string name(platform.Key, std::string_view(platform.Key).find('_'));
    const Player* player = LinkedPlayer(call, platform);
    accounts[name] = player ? player->Id : 0;
    // The id of a linked player is reported above in either case, and 0 if there is none. The
    // joining token and the player's data are added only past this check.
    if (!player || !OwnsPlatformId(call.Request, platform)) continue;
    accounts[name + "_game_token"] = NewJoiningToken(call.Game, player->Id);
    AddPlayer(call.Game, player->Id, call.Answer);
  }
  if (call.Request.Has("yurt_id")) {
    const Int hero = PlayerOfAccount(call.Game, call.Request.Number("yurt_id"));
    accounts["yurt"] = hero;
    AddPlayer(call.Game, hero, call.Answer);
  }
  call.Answer["platform_accounts"] = std::move(accounts);
}

Json OwnProfile(Game&, Player& me) {
  return {{"rate_tkn", me.State<ProfileState>().Rating.has_value()}};
}

// Clients keep reporting their installation id until it appears in this list.
std::vector<std::string>& Installations(Player& player) {
  return player.State<ProfileState>().Installations;
}

void RecordInstallation(Call& call) {
  std::string id = Truncate(call.Request.Text("appsflyer_id"), 100);
  auto& ids = Installations(call.Me);
  // A known id keeps its place, so the list is ordered by first report.
  if (std::ranges::count(ids, id) == 0) ids.push_back(id);
  // At most one id is added per call, so removing one is enough to return to five.
  if (ids.size() > MaxInstallations) ids.erase(ids.begin());
  call.Answer["appsflyer_ids"] = ids;
}

void AddProfileAtLogin(Call& call) {
  call.Answer["appsflyer_ids"] = Installations(call.Me);
  call.Answer["predefined_items"] = RenewSurprises(call.Game, call.Me);
  // The client reacts to the presence of this key, whatever its value.
  if (Int when = call.Me.State<ProfileState>().DeleteAt) call.Answer["account_marked_to_delete"] = when;
}

void DeleteAccount(Call& call) {
  // The date lies 14 days ahead, and asking again moves it. DeleteMarkedPlayers does the actual
  // work once it has passed.
  Int when = call.Game.Now() + 14 * SecondsPerDay;
  call.Me.State<ProfileState>().DeleteAt = when;
  // The accounts can be used for a new player at once. Until then the device keeps its token.
  std::erase_if(call.Game.World.State<PlatformLinksState>().Players,
                [&](const auto& link) { return link.second == call.Me.Id; });
  // Cleared together with the links, or the live data would still show the platforms as linked.
  call.Me.Platforms = 0;
  UnlinkAccount(call.Game, call.Me);
  call.Answer["account_marked_to_delete"] = when;
}

// Old battles and rankings refer to the player, so the record stays, emptied and with a default name. Its logins stay,
// too, so that the player's devices learn of the deletion.
void Delete(Game& game, Player& player) {
  // Drops the installations and the rating but carries DeleteAt over, so AddProfileAtLogin keeps
  // reporting the deletion.
  player.State<ProfileState>() = {.DeleteAt = player.State<ProfileState>().DeleteAt, .IsDeleted = true};
  if (player.Guild != 0) LeaveGuild(game, player, LeaveReason::Left);
  WithdrawApplications(game, player);
  // The hooks run before the name and the texts are reset, so they still see the old values.
  for (const auto& feature : Features())
    if (feature.OnDeletion) feature.OnDeletion(game, player);
  player.Name = DefaultName(player.Id);
  player.Info = player.Country = "";
  // Comes last, so that the emptied record is what gets pushed.
  PushPlayer(game, player);
}

void DeleteMarkedPlayers(Game& game) {
  const Int now = game.Now();
  // Delete empties a record in place. Erasing it from the map there would invalidate this
  // iteration.
  for (auto& [id, player] : game.World.Players) {
    if (player.IsBot()) continue;
    const auto& profile = std::as_const(player).State<ProfileState>();
    // Marked, due and not yet done. The last test is needed because DeleteAt stays set after the
    // deletion and would match on every tick.
    if (profile.DeleteAt != 0 && profile.DeleteAt <= now && !profile.IsDeleted) Delete(game, player);
  }
}

void Rate(Call& call) {
  Int stars = call.Request.Number("stars");
  if (stars < 0) return;  // the player declined to rate
  auto& rating = call.Me.State<ProfileState>().Rating;
  // Tested before the rating is stored: a first rating of 4 or 5 gives 20 energy, while changing 2
  // to 5 later gives nothing.
  if (stars >= 4 && !rating) call.Me.Energy += 20;
  rating = stars;
}

// Two of the tasks share EquipSkin, so a change to it affects both.
const FeatureRegistration ProfileFeature({.Name = "profile",
                                          .AnonymousTasks = {{"loginbyplatformid", LoginByPlatform},
                                                             {"getbyplatformid", GetByPlatform}},
                                          .Tasks = {{"player/getprofile", GetProfile},
                                                    {"player/playersinfo", GetProfiles},
                                                    {"player/gethistory", GetPlayerHistory},
                                                    {"player/setinfo", SetInfo},
                                                    {"player/searchplayer", SearchPlayers},
                                                    {"player/mountskin", EquipSkin},
                                                    {"player/setskin", EquipSkin},
                                                    {"player/addpredefineditem", ResolveItem},
                                                    {"player/sendappsflyerdata", RecordInstallation},
                                                    {"player/setplatformid", LinkPlatform},
                                                    {"player/deleteaccount", DeleteAccount},
                                                    {"player/addrate", Rate}},
                                          .Members = {{"player", OwnProfile}},
                                          .OnLogin = AddProfileAtLogin,
                                          .OnTick = DeleteMarkedPlayers});

}  // namespace

std::string FacebookDigest(const std::string& id) {
  // The key must be the one LinkPlatform uses, or the digest would match no stored link.
  return PlatformDigest(Facebook.Key, id);
}

Int PlayerOfFacebook(const Game& game, const std::string& digest) {
  // Expects a digest made by FacebookDigest, since the links are not stored under plain ids.
  return LinkedPlayer(game, Facebook, digest);
}

}  // namespace Server
