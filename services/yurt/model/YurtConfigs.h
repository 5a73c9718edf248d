#pragma once

#include <functional>
#include <memory>
#include <string>

#include "services/yurt/network/YurtMessageResponse.h"

// The arguments of YurtController's operations. Every callback is optional.
namespace Halvik {

struct YurtLoggedInStatus {
  explicit YurtLoggedInStatus(YurtMessageResponse response) : LoginResponse(std::move(response)) {}
  virtual ~YurtLoggedInStatus() = default;

  YurtMessageResponse LoginResponse;
};
struct YurtLoggedInByForm : YurtLoggedInStatus {
  using YurtLoggedInStatus::YurtLoggedInStatus;
};
struct YurtLoggedInBySocials : YurtLoggedInStatus {  // Facebook or Google
  using YurtLoggedInStatus::YurtLoggedInStatus;
};

struct LoginToYurtAccountConfig {
  std::function<void(std::shared_ptr<const YurtLoggedInStatus> status)> OnLoggedIn;
  std::string GameAccountToken;
  bool ShouldDownloadGameAccountToken = false;
  // Offers to link the game account before finishing, if the account has none yet.
  bool CallConnectAutomatically = true;
};

struct LoginToGameAccountViaYurtConfig {
  std::string YurtToken;
  bool ShouldConnectGameAccountToYurt = false;
  std::string GameAccountToken;    // unused: the token of the login's config is linked
  std::function<void()> OnFinish;  // also called on failure
};

struct ConnectGameAccountToYurtConfig {
  std::string GameAccountToken;  // if empty, the current player is linked
  // Also called if the link was refused or got no reply, but not if the player closes the confirmation.
  std::function<void(const YurtReply& reply)> OnFinish;
};

}  // namespace Halvik
