/*
 * Describes the friends data for reading from the server and answers questions about it. Friends
 * and invitations share one map, and the status of an entry alone tells them apart, so the lists
 * are made by walking the map. For a single player the status is converted to a wider one that
 * also covers strangers. The accessors at the end read the live data.
 */
#include "game/guilds/friends/Friends.h"

#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/session/Setup.h"

namespace Zemlo {

// A value outside this list is read as 0, which is Accepted.
ENUM(PlayerFriendInvitationStatus, Accepted, InvitedByMe, WaitingForMyApproval).UnknownIsZero();
TYPE(PlayerFriend, Bridge) {
  // The player id is not among the members: it is the key of the map and is set through SetKey.
  Member("m", &PlayerFriend::Message);
  Member("s", &PlayerFriend::Status);
  Member("ts", &PlayerFriend::Timestamp);
}

static const Data::RootMember<PlayerFriends> PlayerFriendsMember("player_friends");
static const Data::RootMember<FacebookFriends> FacebookFriendsMember("player2facebook");

PlayerFriends::List PlayerFriends::WithStatus(PlayerFriendInvitationStatus status) const {
  List found;
  for (const auto& [id, entry] : Value()) {
    // Null entries are skipped, so callers can use the results without a check.
    if (entry && entry->Status.Value() == status) found.push_back(entry);
  }
  return found;
}

PlayerFriends::List PlayerFriends::GetAllInvitations() const {
  List found;
  for (const auto& [id, entry] : Value()) {
    // Takes both directions: one accepted, one sent and one received entry give two.
    if (entry && entry->Status.Value() != PlayerFriendInvitationStatus::Accepted) found.push_back(entry);
  }
  return found;
}

std::int32_t PlayerFriends::GetInvitationsCount(PlayerFriendInvitationStatus status) const {
  return static_cast<std::int32_t>(WithStatus(status).size());
}

std::shared_ptr<PlayerFriend> PlayerFriends::GetTheNewestInvitation(PlayerFriendInvitationStatus status) const {
  const List invitations = WithStatus(status);
  // Among equal timestamps the first in the list wins: 10, 30, 30 gives the second entry. An empty
  // list gives end, and so null.
  const auto newest =
      std::ranges::max_element(invitations, {}, [](const auto& invitation) { return invitation->Timestamp.Value(); });
  return newest == invitations.end() ? nullptr : *newest;
}

PlayerFriendStatus PlayerFriends::GetStatus(std::int64_t playerId) const {
  const auto entry = Get(playerId);
  return entry ? ConvertFromInvitation(entry->Status.Value()) : PlayerFriendStatus::NotAFriend;
}

PlayerFriendStatus PlayerFriends::ConvertFromInvitation(PlayerFriendInvitationStatus status) {
  switch (status) {
    case PlayerFriendInvitationStatus::Accepted:
      return PlayerFriendStatus::Friend;
    case PlayerFriendInvitationStatus::InvitedByMe:
      return PlayerFriendStatus::InvitationSentByMe;
    case PlayerFriendInvitationStatus::WaitingForMyApproval:
      return PlayerFriendStatus::WaitingForMyApproval;
  }
  // Reached only by a value outside the enum, as the switch covers each named one.
  return PlayerFriendStatus::NotAFriend;
}

std::shared_ptr<PlayerFriends> FriendsDataProvider::Friends() {
  return Live().Get<PlayerFriends>();
}

std::shared_ptr<FacebookFriends> FriendsDataProvider::FacebookFriends() {
  // The qualifier is needed because in this struct the plain name means the function itself.
  return Live().Get<Zemlo::FacebookFriends>();
}

// Empty both for a player without friends and before the data has arrived; callers cannot tell the
// two apart.
std::vector<std::int64_t> FriendsDataProvider::FriendIds() {
  std::vector<std::int64_t> ids;
  if (const auto friends = Friends()) {
    for (const auto& entry : friends->GetFriends()) ids.push_back(entry->Key);
  }
  return ids;
}

std::uint64_t PlayerExtensions::FriendsRewardsTaken(const Player& player) {
  // A set of bits, not a count: rewards 1 and 3 collected give binary 101, which is 5.
  return player.GetExtensionData<std::uint64_t>("frw_tkn");
}

std::int32_t SetupExtensions::MaxFriends(const Setup& setup) {
  return setup.GetExtensionData<std::int32_t>("max_friends");
}

}  // namespace Zemlo
