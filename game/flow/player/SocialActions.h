#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "game/flow/Actions.h"

namespace Zemlo {

namespace Messages {
struct PlatformIds;
}

// Requests for third-party accounts, friends and deep links.
class SocialActions : public Actions {
 public:
  using Actions::Actions;
  using PlatformIds = Messages::PlatformIds;

  // Looks up the player linked to the accounts; the result is stored in Root.Login. This and SetPlatformId fail
  // immediately if `ids` contains no account id.
  void LoginByPlatformId(const PlatformIds& ids, Finished onFinish);
  // Links accounts to the player. If one is already linked to another player, `needConfirm` receives a function to call
  // with the player's decision. Without `needConfirm`, linking fails in that case.
  using NeedConfirm = std::function<void(Finished answer)>;
  void SetPlatformId(const PlatformIds& ids, Finished onFinish, NeedConfirm needConfirm = {}, bool confirm = false);

  void SendFacebookFriends(const std::vector<std::string>& ids, bool changed);
  void ClaimFacebookFriendsReward(std::int32_t rewardNo, Settled onFinished);
  void SendFriendCode(const std::string& code, Settled onFinish);
  void SendDeepLinks(const std::string& links, Settled onFinish);

 private:
  bool NeedsConfirmation();
};

}  // namespace Zemlo
