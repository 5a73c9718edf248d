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

// The player's accounts on other platforms, and what comes from there.
class SocialActions : public Actions {
 public:
  using Actions::Actions;
  using PlatformIds = Messages::PlatformIds;

  // Whose player is it? His login is then in the data. Without an id both fail at once: a token alone names nobody.
  void LoginByPlatformId(const PlatformIds& ids, Finished onFinish);
  // Links accounts to the player. Where that would take one from another player, `needConfirm` gets a function to call
  // with the player's answer; without it the link fails.
  using NeedConfirm = std::function<void(Finished answer)>;
  void SetPlatformId(const PlatformIds& ids, Finished onFinish, NeedConfirm needConfirm = {}, bool confirm = false);

  void SendFacebookFriends(const std::vector<std::string>& ids, bool changed);
  void ClaimFacebookFriendsReward(std::int32_t rewardNo, Finished onFinished);
  void SendFriendCode(const std::string& code, Finished onFinish);
  void SendDeepLinks(const std::string& links, Done onFinish);

 private:
  bool NeedsConfirmation();
};

}  // namespace Zemlo
