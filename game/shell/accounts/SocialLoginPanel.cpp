/*
 * A press on a sign-in button signs out all accounts, disables the buttons and asks the
 * LoginHelper for a user. The user's ids go to LoginByPlatformId, and a success closes the panel
 * and starts the game. A failure at either step brings the buttons back, so the player can try
 * again or, if allowed, continue as a guest.
 */
#include <optional>

#include "engine/scene/SceneObject.h"
#include "framework/core/device/DeviceInfo.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/SocialActions.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/start/GameActions.h"
#include "game/shell/accounts/LoginHelper.h"
#include "game/shell/accounts/SignedInIds.h"
#include "game/shell/panels/GamePanel.h"
#include "services/platform/CredentialStore.h"

namespace Zemlo {

// Shown when the game starts without a login token: sign in with an outside account, or play as a guest.
class SocialLoginPanel : public GamePanel {
  friend struct SocialLoginPanelType;

  void Awake() override {
    // The helper takes its own copy of _loading, so the field must be set before this runs.
    _loginHelper.emplace(
        _loading, [this](const IFacebookLogin& login) { LoginToPlatform(FacebookIds(login)); },
        [this](const std::string& userId) { LoginToPlatform(MobilePlatformIds(userId)); },
        [this] { SetupButtons(true); });
  }

  // Resets what an earlier attempt may have left, as the panel can be enabled again.
  void OnEnable() override {
    SetupButtons(true);
    _loading->SetState(false);
  }

  // If the stored credentials are unreadable, a guest has no account to sign in with and must be able to start anew.
  static bool IsGuestAllowed() {
    const auto* credentials = FindService<CredentialStore>();
    return GameServices::LocalData()->ShowPlayAsAGuestButton->Get() ||
           (credentials != nullptr && credentials->IsUnreadable());
  }

  void SetupButtons(bool enabled) {
    // At most one of the two platform buttons shows. On a platform other than iOS and Android both
    // stay hidden.
    _appleIdButton->SetActive(enabled && DeviceInfo::Platform() == Platform::IOS);
    _googlePlayButton->SetActive(enabled && DeviceInfo::Platform() == Platform::Android);
    _facebookButton->SetActive(enabled);
    _guestButton->SetState(enabled && IsGuestAllowed());
  }

  void FacebookLogin() {
    // Must come before the helper runs, which would otherwise take an account that is still signed
    // in and log in to its hero.
    ForgetOtherPlayers();
    SetupButtons(false);
    _loginHelper->FacebookLogin();
  }

  void MobilePlatformLogin() {
    ForgetOtherPlayers();
    SetupButtons(false);
    _loginHelper->MobilePlatformLogin();
  }

  void PlayAsGuest() {
    // The handler checks for itself and does not rely on the button's state.
    if (!IsGuestAllowed()) return;
    ForgetOtherPlayers();
    ForceClose();
    GameServices::Game()->GameActions->Start();
  }

  // Accounts may still be signed in from a previous player or an unfinished attempt.
  void ForgetOtherPlayers() { SignOut(); }

  void LoginToPlatform(const Messages::PlatformIds& ids) {
    GameServices::Game()->SocialActions->LoginByPlatformId(
        ids, WhileAlive(this, [this](bool isSuccess) { OnLoginToPlatform(isSuccess); }));
  }

  void OnLoginToPlatform(bool isSuccess) {
    // The helper leaves the switch on after handing over a user, so it is up to this panel to turn
    // it off.
    _loading->SetState(false);
    if (!isSuccess) {
      SetupButtons(true);
      return;
    }
    ForceClose();
    GameServices::Game()->GameActions->StartBySocials();
  }

  Ref<SceneObject> _appleIdButton;
  Ref<SceneObject> _googlePlayButton;
  Ref<SceneObject> _facebookButton;
  Ref<MultiSwitch> _guestButton;
  Ref<MultiSwitch> _loading;

  std::optional<LoginHelper> _loginHelper;
};

TYPE(SocialLoginPanel, GamePanel) {
  Field("_appleIdButton", &SocialLoginPanel::_appleIdButton);
  Field("_googlePlayButton", &SocialLoginPanel::_googlePlayButton);
  Field("_facebookButton", &SocialLoginPanel::_facebookButton);
  Field("_guestButton", &SocialLoginPanel::_guestButton);
  Field("_loading", &SocialLoginPanel::_loading);
  Handler("FacebookLogin", &SocialLoginPanel::FacebookLogin);
  Handler("MobilePlatformLogin", &SocialLoginPanel::MobilePlatformLogin);
  Handler("PlayAsGuest", &SocialLoginPanel::PlayAsGuest);
  Handler("ForgetOtherPlayers", &SocialLoginPanel::ForgetOtherPlayers);
}

}  // namespace Zemlo
