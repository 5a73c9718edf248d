#pragma once

#include <functional>
#include <string>

#include "framework/ui/switches/MultiSwitch.h"
#include "services/platform/IFacebook.h"

namespace Zemlo {

// Signs in with Facebook or the platform account on behalf of a panel, and reports failures to the player.
class LoginHelper : public Tracked {
 public:
  using OnFacebookLoggedIn = std::function<void(const IFacebookLogin& login)>;
  using OnSocialLoggedIn = std::function<void(const std::string& userId)>;

  // All are optional. `loading` is on during a sign-in and stays on after a success, until the panel moves on.
  // `onAborted` is called when a sign-in ends without a user.
  explicit LoginHelper(Ref<MultiSwitch> loading, OnFacebookLoggedIn onFacebookLoggedIn = {},
                       OnSocialLoggedIn onSocialLoggedIn = {}, std::function<void()> onAborted = {});

  // Use the existing sign-in or start one.
  void FacebookLogin();
  void MobilePlatformLogin();
  // Pass the existing sign-in to its callback. Return false if there is none.
  bool UseFacebook();
  bool UseMobilePlatform();

  static void UploadAvatarOnFirstConnect();
  static void UploadFirstFacebookAvatar();  // does nothing if the player has a picture

 private:
  void OnFacebookResponse(const FacebookResponse& response);
  void OnMobilePlatformResponse(bool isSuccess);
  void Abort();

  const Ref<MultiSwitch> _loading;
  const OnFacebookLoggedIn _onFacebookLoggedIn;
  const OnSocialLoggedIn _onSocialLoggedIn;
  const std::function<void()> _onAborted;
};

}  // namespace Zemlo
