#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "framework/net/ServerAnswer.h"
#include "game/net/Request.h"

namespace Zemlo {

namespace Messages {

struct FriendsInviteFriendMessage : Request<"friends/invitefriend", Number<"player_id">, Text<"msg">> {
  using Request::Request;
};
struct FriendsHandleInvitationMessage : Request<"friends/handleinvitation", Number<"player_id">, Flag<"confirm">> {
  using Request::Request;
};
struct FriendsCollectFriendsRewardMessage : Request<"friends/collectfriendsreward", Number<"no">> {
  using Request::Request;
};
// The friends arrive by themselves; this asks for them again.
struct FriendsGetFriendsMessage : Request<"friends/getfriends"> {};

}  // namespace Messages

// What the player can do about friends. A service.
class FriendsLogic : public Component, public ICustomService {
 public:
  // Tells the server who the player's friends on Facebook are, if the account is linked.
  void GetFacebookFriends();

  Promise<ServerAnswer> Invite(std::int64_t playerId);
  Promise<ServerAnswer> AcceptInvitation(std::int64_t playerId);
  void RejectInvitation(std::int64_t playerId);  // also withdraws the player's own
  void RemoveFriend(std::int64_t playerId);      // after a confirmation
  Promise<ServerAnswer> CollectReward(std::int32_t number);

 protected:
  void Awake() override;

 private:
  void Remove(std::int64_t playerId, std::string_view alert);
};

}  // namespace Zemlo
