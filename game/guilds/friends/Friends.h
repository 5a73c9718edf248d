#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/data/Map.h"

namespace Zemlo {

class Player;
class Setup;

// The server's status of a friendship or an invitation.
enum class PlayerFriendInvitationStatus { Accepted, InvitedByMe, WaitingForMyApproval };

// What another player is to this one.
enum class PlayerFriendStatus { NotAFriend, InvitationSentByMe, WaitingForMyApproval, Friend };

// Another player who is a friend, or with whom an invitation is pending.
class PlayerFriend : public Bridge {
 public:
  std::int64_t Key = 0;  // player id
  Primitive<std::string> Message;
  Primitive<PlayerFriendInvitationStatus> Status;
  Primitive<std::int64_t> Timestamp;  // of the invitation

  void SetKey(std::int64_t key) { Key = key; }
};

class PlayerFriends : public Map<std::int64_t, PlayerFriend> {
 public:
  using List = std::vector<std::shared_ptr<PlayerFriend>>;

  List GetFriends() const { return WithStatus(PlayerFriendInvitationStatus::Accepted); }
  List GetAllInvitations() const;
  std::int32_t GetInvitationsCount(PlayerFriendInvitationStatus status) const;
  std::shared_ptr<PlayerFriend> GetTheNewestInvitation(PlayerFriendInvitationStatus status) const;  // may return null
  bool IsMyFriend(std::int64_t playerId) const { return GetStatus(playerId) == PlayerFriendStatus::Friend; }
  PlayerFriendStatus GetStatus(std::int64_t playerId) const;
  static PlayerFriendStatus ConvertFromInvitation(PlayerFriendInvitationStatus status);

 private:
  List WithStatus(PlayerFriendInvitationStatus status) const;
};

// The players who are the player's friends on Facebook: their Facebook accounts by player id.
class FacebookFriends : public Map<std::int64_t, std::string> {};

// Access to the live data about friends. Null before the server has sent it.
struct FriendsDataProvider {
  static std::shared_ptr<PlayerFriends> Friends();
  static std::shared_ptr<Zemlo::FacebookFriends> FacebookFriends();
  static std::vector<std::int64_t> FriendIds();
};

namespace PlayerExtensions {
std::uint64_t FriendsRewardsTaken(const Player& player);  // bit n-1 is set once reward number n is collected
}
namespace SetupExtensions {
std::int32_t MaxFriends(const Setup& setup);
}

}  // namespace Zemlo
