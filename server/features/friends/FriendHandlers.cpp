/*
 * Keeps friend lists, answers the friend requests of clients and lets bots take part. A friendship
 * is two records, one in the map of either player, so Invite, Befriend and EndFriendship always
 * write or erase both sides. An invitation is InvitedByMe on one side and WaitingForMyApproval on
 * the other until a request with "confirm", or the tick if a bot was invited, turns both into
 * Accepted. Open invitations count neither towards the limit nor towards the rewards. The Facebook
 * list is separate: it is stored as digests, which are looked up again whenever the players behind
 * them are needed.
 */
#include <algorithm>
#include <utility>

#include "server/base/Text.h"
#include "server/features/chat/BotChat.h"
#include "server/features/friends/Friends.h"
#include "server/features/guilds/Guilds.h"
#include "server/features/profile/PlatformLinks.h"
#include "server/game/Rules.h"

// Friends, invitations and the rewards for a number of friends.

namespace Server {

namespace {

constexpr Int MaxFriends = 50;
// Checked before the stored list is cleared, so a refused request leaves the old list in place.
constexpr std::size_t MaxFacebookFriends = 500;
constexpr Int SecondsToNoticeFriend = 2;  // until a client has shown that an invitation was accepted

// Seen from the player who stores the entry. The names are both saved and sent to clients. A saved
// name that is not in the table is read as its first entry, InvitedByMe.
enum class FriendStatus { InvitedByMe, WaitingForMyApproval, Accepted };
NLOHMANN_JSON_SERIALIZE_ENUM(FriendStatus, {{FriendStatus::InvitedByMe, "InvitedByMe"},
                                            {FriendStatus::WaitingForMyApproval, "WaitingForMyApproval"},
                                            {FriendStatus::Accepted, "Accepted"}})

// Each of the two players stores their own side of a friendship.
struct Friendship {
  FriendStatus Status = FriendStatus::InvitedByMe;
  Int Since = 0;
  std::string Message;
  bool IsInviter = false;  // this player's invitation has been accepted

  // IsInviter stays on the server. Clients get only the status, the time of its last change and
  // the message.
  Json View() const { return {{"s", Status}, {"ts", Since}, {"m", Message}}; }

  SAVED_FIELDS(Friendship, Status, Since, Message, IsInviter)
};

struct FriendState {
  std::map<Int, Friendship> Friends;         // by player id
  Int RewardsTaken = 0;                      // bit mask
  std::vector<std::string> FacebookFriends;  // digests
  Int BotInvitesAt = 0;                      // when a member of the player's new guild sends an invitation; 0 if never

  SAVED_FIELDS(FriendState, Friends, RewardsTaken, FacebookFriends, BotInvitesAt)
};

// The reference leads into the saved state, so callers change the friend list directly through it.
std::map<Int, Friendship>& Friends(Player& player) {
  return player.State<FriendState>().Friends;
}

Int FriendCount(const Player& player) {
  return std::ranges::count_if(player.State<FriendState>().Friends,
                               [](const auto& one) { return one.second.Status == FriendStatus::Accepted; });
}

// Writes one side only, so callers need a second call for the other player. The whole record is
// replaced: Since restarts and IsInviter falls back to false. For a bot the record is all that is
// needed; a human also gets the other player's profile pushed.
void SetFriendStatus(Game& game, Player& one, const Player& other, FriendStatus status, const std::string& message) {
  Friends(one)[other.Id] = {status, game.Now(), message};
  if (one.IsBot()) return;
  Json changes = Json::object();
  AddPlayerWithGuild(game, other.Id, changes);
  game.Push(one.Id, changes);
  game.MarkChanged(one.Id);
}

// The flag has to be set last, because SetFriendStatus replaces the record and would clear it
// again.
void Befriend(Game& game, Player& inviter, Player& invited) {
  SetFriendStatus(game, inviter, invited, FriendStatus::Accepted, "");
  SetFriendStatus(game, invited, inviter, FriendStatus::Accepted, "");
  Friends(inviter)[invited.Id].IsInviter = true;
}

// Clients send the same request to withdraw an invitation and to end a friendship. Just after the invitation has been
// accepted, it can only be the former.
bool IsWithdrawnTooLate(const Game& game, const Friendship& friendship) {
  // With an acceptance at 1000, a request at 1002 is still taken for a withdrawal and refused,
  // while one at 1003 ends the friendship. For the player who accepted, IsInviter is false and the
  // request works at once.
  return friendship.IsInviter && std::abs(game.Now() - friendship.Since) <= SecondsToNoticeFriend;
}

void Invite(Game& game, Player& sender, Player& receiver, const std::string& message) {
  SetFriendStatus(game, sender, receiver, FriendStatus::InvitedByMe, message);
  SetFriendStatus(game, receiver, sender, FriendStatus::WaitingForMyApproval, message);
}

// Only accepted friends take up room. The text of the refusal depends on whose list is full, the
// caller's or the other player's.
void RequireRoom(const Call& call, const Player& player) {
  if (FriendCount(player) < MaxFriends) return;
  throw Refusal(player.Id == call.Me.Id ? "{{T_FRIENDS_FULL}}" : "{{SERVER-FRIEND-LIST-FULL}}");
}

// An entry of any status blocks a new invitation, including one that waits for the caller's own
// approval. The receiver's room is not checked until the answer, as it may change until then. The
// message is trimmed first, so that surrounding blanks don't use up its 200.
void InviteFriend(Call& call) {
  Player& other = call.Game.PlayerOf(call.Request.Number("player_id"));
  if (other.Id == call.Me.Id) throw Refusal("You cannot add yourself as a friend");
  if (Friends(call.Me).contains(other.Id)) throw Refusal("{{I_GUILD_INVITE_ALREADY_INVITED}}");
  RequireRoom(call, call.Me);
  Invite(call.Game, call.Me, other, Truncate(Trim(call.Request.Text("msg", "")), 200));
}

// Both sides must go together, or one player would keep a friend who no longer knows them. Only
// `other` is marked as changed, since in a request `one` is the caller.
void EndFriendship(Game& game, Player& one, Player& other) {
  Friends(one).erase(other.Id);
  Friends(other).erase(one.Id);
  game.MarkChanged(other.Id);
}

// Without "confirm" the request removes the entry whatever its status is: it declines, withdraws
// or ends. With it, the caller must be the invited one, which is why `other` is passed to Befriend
// as the inviter. Both lists need room at this point, because either may have filled up since the
// invitation.
void HandleFriend(Call& call) {
  Player& other = call.Game.PlayerOf(call.Request.Number("player_id"));
  if (!Friends(call.Me).contains(other.Id)) throw Refusal("{{SERVER-FRIEND-GONE}}");
  if (call.Request.Flag("confirm")) {
    if (Friends(call.Me)[other.Id].Status == FriendStatus::InvitedByMe) throw Refusal("The other player has to answer");
    RequireRoom(call, call.Me);
    RequireRoom(call, other);
    Befriend(call.Game, other, call.Me);
    return;
  }
  if (IsWithdrawnTooLate(call.Game, Friends(call.Me)[other.Id])) throw Refusal("{{I_FRIEND_INVITATION_ACCEPTED}}");
  EndFriendship(call.Game, call.Me, other);
}

// Claims are stored as a bit mask.
void CollectFriendsReward(Call& call) {
  Int number = call.Request.Number("no");
  const auto& rewards = call.Game.StaticData.Entries("static_friendsrewards");
  auto found = rewards.find(std::to_string(number));
  // The range keeps the shifts below within the mask: reward 1 uses bit 0 and reward 60 uses bit
  // 59.
  if (found == rewards.end() || number < 1 || number > 60) throw Refusal("There is no such reward");
  if (FriendCount(call.Me) < found->second.value("req_cnt", Int{0})) throw Refusal("You need more friends");
  Int& taken = call.Me.State<FriendState>().RewardsTaken;
  // If the mask is 5, rewards 1 and 3 are taken. For reward 2, 5 >> 1 is 2, whose lowest bit is 0,
  // so it can be collected and the mask becomes 7.
  if (taken >> (number - 1) & 1) throw Refusal("You have already collected this reward");
  taken |= Int{1} << (number - 1);
  GiveReward(call.Game, call.Me, found->second.value("reward", Json::object()), call.Answer);
}

// A client sends its Facebook friends only when they have changed. The answer names the players among them.
void UpdateFacebookFriends(Call& call) {
  auto& known = call.Me.State<FriendState>().FacebookFriends;
  // An empty list means "unchanged", so the stored digests are kept and still answered below.
  if (const auto ids = Split(call.Request.Text("facebookid_csv", ""), ','); !ids.empty()) {
    if (ids.size() > MaxFacebookFriends) throw Refusal("Too many friends sent");
    known.clear();
    std::ranges::transform(ids, std::back_inserter(known), FacebookDigest);
  }
  Json& players = call.Answer["player2facebook"] = Json::object();
  for (const std::string& digest : known) {
    Int player = PlayerOfFacebook(call.Game, digest);
    // 0 stands for a digest that belongs to no player. Players may also find themselves in their
    // own list.
    if (player == 0 || player == call.Me.Id) continue;
    players[std::to_string(player)] = digest;
    AddPlayer(call.Game, player, call.Answer);
  }
}

Json OwnFriends(Game&, Player& me) {
  return ObjectById(Friends(me), &Friendship::View);
}

Json OwnFriendRewards(Game&, Player& me) {
  return {{"frw_tkn", me.State<FriendState>().RewardsTaken}};
}

void GetFriends(Call& call) {
  call.Answer["player_friends"] = OwnFriends(call.Game, call.Me);
}

void AddFriendProfiles(Call& call) {
  for (const auto& [id, friendship] : Friends(call.Me)) AddPlayerWithGuild(call.Game, id, call.Answer);
}

void AddFriendsAtLogin(Call& call) {
  call.Answer["setup"]["max_friends"] = MaxFriends;
  GetFriends(call);
  AddFriendProfiles(call);
}

// The ids are gathered first and the records changed afterwards, so the map isn't written while it
// is being read. The last argument of HasBotDecided spreads the answers: a bot with the id 21 gets
// 6, one with the id 20 gets 12.
void AcceptInvitations(Game& game, Player& player) {
  std::vector<Int> accepted;
  for (const auto& [id, friendship] : std::as_const(player).State<FriendState>().Friends) {
    if (friendship.Status == FriendStatus::InvitedByMe && game.PlayerOf(id).IsBot() &&
        HasBotDecided(game, friendship.Since, 6 + id % 7))
      accepted.push_back(id);
  }
  for (Int id : accepted) {
    MarkBotSeen(game, id);
    Befriend(game, player, game.PlayerOf(id));
  }
}

void SendBotInvitation(Game& game, Player& player) {
  const Int due = std::as_const(player).State<FriendState>().BotInvitesAt;
  if (due == 0 || game.Now() < due) return;
  // Cleared before the bot is chosen, so there is one attempt for each time a guild is joined. If
  // no bot is found, or it is already in the list, the invitation is dropped.
  player.State<FriendState>().BotInvitesAt = 0;
  const Int bot = RandomBot(game, player.Guild);
  if (bot == 0 || Friends(player).contains(bot)) return;
  MarkBotSeen(game, bot);
  Invite(game, game.PlayerOf(bot), player, "");
}

// Bots answer while the player is online.
void TickFriends(Game& game) {
  for (Int id : game.OnlinePlayers()) {
    Player* player = game.FindPlayer(id);
    if (player == nullptr) continue;
    AcceptInvitations(game, *player);
    SendBotInvitation(game, *player);
  }
}

// Joining another guild before the invitation is due replaces the time, so the two don't add up.
void ExpectInvitation(Game& game, Player& player, std::string_view activity, Int, Int) {
  if (activity != "join guild" || player.IsBot()) return;
  player.State<FriendState>().BotInvitesAt = game.Now() + BotDelay(game, 150);
}

// EndFriendship erases from the map that is being walked, so each round starts again at its first
// entry instead of advancing an iterator.
void EraseFriends(Game& game, Player& player) {
  while (!Friends(player).empty()) EndFriendship(game, player, game.PlayerOf(Friends(player).begin()->first));
  player.State<FriendState>().FacebookFriends.clear();
}

const FeatureRegistration FriendsFeature({.Name = "friends",
                                          .Tasks = {{"friends/invitefriend", InviteFriend},
                                                    {"friends/handleinvitation", HandleFriend},
                                                    {"friends/collectfriendsreward", CollectFriendsReward},
                                                    {"friends/getfriends", GetFriends},
                                                    {"player/fbfriends", UpdateFacebookFriends}},
                                          .Members = {{"player", OwnFriendRewards}, {"player_friends", OwnFriends}},
                                          .OnLogin = AddFriendsAtLogin,
                                          .OnReturn = AddFriendProfiles,
                                          .OnTick = TickFriends,
                                          .OnDeletion = EraseFriends,
                                          .OnActivity = ExpectInvitation});

}  // namespace

// The digests are looked up on each call, so a friend who starts to play later is found without a
// new list from the client.
std::vector<Int> FacebookFriendsOf(Game& game, const Player& player) {
  std::vector<Int> friends;
  for (const std::string& digest : player.State<FriendState>().FacebookFriends)
    if (const Int id = PlayerOfFacebook(game, digest); id != 0 && id != player.Id) friends.push_back(id);
  return friends;
}

std::vector<Int> FriendsOf(const Player& player) {
  std::vector<Int> friends;
  for (const auto& [id, friendship] : player.State<FriendState>().Friends)
    if (friendship.Status == FriendStatus::Accepted) friends.push_back(id);
  return friends;
}

}  // namespace Server
