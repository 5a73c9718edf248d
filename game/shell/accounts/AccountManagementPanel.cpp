/*
 * Shows which outside accounts the hero is linked to and runs the actions for linking, switching
 * hero and logging out. Refresh() derives all the switches from the player, the platform and the
 * signed-in services, so other methods call it instead of setting the results themselves. A
 * connect button passes callbacks to AccountsController, which may run them after the panel is
 * gone, so they hold a Ref or are wrapped in WhileAlive. Link() turns the loading state on, and
 * the next Refresh() turns it off.
 */
#include "engine/app/SystemLinks.h"
#include "framework/core/FindService.h"
#include "framework/core/device/DeviceInfo.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/widgets/UrlOpener.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/SocialActions.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/Root.h"
#include "game/model/player/Player.h"
#include "game/shell/accounts/LoginHelper.h"
#include "game/shell/accounts/SignedInIds.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/GameSettingsAccess.h"
#include "parts/core/controller/PartsContainer.h"
#include "services/accounts/AccountsController.h"
#include "services/platform/IFacebook.h"
#include "services/yurt/YurtController.h"

namespace Zemlo {

// Shows the outside accounts that the hero is linked to, and lets the player link one, switch heroes or log out.
class AccountManagementPanel : public GamePanel {
  friend struct AccountManagementPanelType;

  // Without the service there is nothing to subscribe to, but the panel is still drawn.
  void OnEnable() override {
    if (auto* yurt = FindService<YurtController>()) {
      yurt->OnYurtStateChanged().Subscribe(this, &AccountManagementPanel::Refresh);
    }
    Refresh();
  }

  void OnDisable() override {
    // The service is looked up again rather than remembered, so the null test also covers one that
    // has gone since OnEnable.
    if (auto* yurt = FindService<YurtController>()) {
      yurt->OnYurtStateChanged().Unsubscribe(this, &AccountManagementPanel::Refresh);
    }
  }

  // Looks only at the account type of the current device. A hero linked to Google Play but not to
  // an Apple ID counts as not linked on iOS. Other platforms give false.
  static bool IsLinkedToMobilePlatform(const Player& player) {
    if (DeviceInfo::Platform() == Platform::IOS) return player.IsConnectedToAppleId();
    return DeviceInfo::Platform() == Platform::Android && player.IsConnectedToGooglePlay();
  }

  static bool IsFacebookLoggedIn() {
    const auto* facebook = FindService<IFacebook>();
    return facebook != nullptr && facebook->IsLoggedIn();
  }

  void Refresh() {
    const Player* player = Live().Player.get();
    const auto* yurt = FindService<YurtController>();
    const bool hasSocial = player != nullptr && IsLinkedToMobilePlatform(*player);
    // Needs both the link on the player and a live session on this device. A linked hero whose
    // Facebook session has ended is shown as not connected.
    const bool hasFacebook = player != nullptr && player->IsConnectedToFacebook() && IsFacebookLoggedIn();
    _loading->SetState(false);
    _mobilePlatform->SetState(DeviceInfo::Platform() == Platform::IOS);
    _socialConnected->SetState(hasSocial);
    _facebookConnected->SetState(hasFacebook);
    // A connected Yurt account is enough by itself: with both other links missing, logging out is
    // still offered.
    _logOut->SetState(hasSocial || hasFacebook || (yurt != nullptr && yurt->IsConnected()));
  }

  void ConnectToSocial() {
    auto* accounts = PartsContainer::Get<AccountsController>();
    if (accounts == nullptr) return;
    // The ids are read inside the callbacks, when the sign-in has taken place, and not at the
    // press of the button. Switching hero does not touch the panel, so that callback captures
    // nothing.
    accounts->ConnectOrLoginViaMobilePlatform([self = Ref(this)] { Link(SignedInMobilePlatformIds(), self); },
                                              [] { SwitchToLinkedHero(SignedInMobilePlatformIds()); },
                                              WhileAlive(this, [this] { Refresh(); }));
  }

  void ConnectToFacebook() {
    auto* accounts = PartsContainer::Get<AccountsController>();
    if (accounts == nullptr) return;
    // The same flow as ConnectToSocial(), with the ids of the Facebook session.
    accounts->ConnectOrLoginViaFacebook([self = Ref(this)] { Link(SignedInFacebookIds(), self); },
                                        [] { SwitchToLinkedHero(SignedInFacebookIds()); },
                                        WhileAlive(this, [this] { Refresh(); }));
  }

  // The player has already agreed to take the account from any other hero. `panel` may be destroyed by now.
  static void Link(const Messages::PlatformIds& ids, const Ref<AccountManagementPanel>& panel) {
    // The panel matters for the display alone. If it is gone, the request below is sent all the
    // same.
    if (panel) panel->_loading->SetState(true);
    // The result is ignored on purpose of the display: success and failure both end the loading
    // state, and Refresh() reads the true links from the player.
    const auto refresh = [panel](bool) {
      if (panel) panel->Refresh();
    };
    GameServices::Game()->SocialActions->SetPlatformId(ids, refresh, {}, true);
    // Called right after the request is issued, without waiting for its answer.
    LoginHelper::UploadAvatarOnFirstConnect();
  }

  void OpenAccountDeletionInfoPanel() {
    // With the setting off, a press does nothing.
    if (IsSettingOn(&StaticGameSettings::AccountDeletionEnabled)) {
      PanelsManager::Show(PanelType::AccountDeletionInfoPopup);
    }
  }

  void LogOut() {
    SignOut();
    // The stored token is replaced before the restart. In the opposite order the game could start
    // again with the token of the hero who has just logged out.
    GameServices::LocalData()->Token->Set("");
    RestartGame();
  }

  void DetachFacebook() {
    // The link comes from the static settings, and one that is not a valid URL is ignored. Nothing
    // about the hero changes here, so the switches keep their state until the next Refresh().
    const std::string& url = FindStaticGameSettings()->FacebookAppSettingsLink.Value();
    if (UrlOpener::IsValidUrl(url)) SystemLinks::Open(url);
  }

  Ref<MultiSwitch> _socialConnected;
  Ref<MultiSwitch> _facebookConnected;
  Ref<MultiSwitch> _mobilePlatform;
  Ref<MultiSwitch> _logOut;
  Ref<MultiSwitch> _loading;
};

TYPE(AccountManagementPanel, GamePanel) {
  Field("_socialConnected", &AccountManagementPanel::_socialConnected);
  Field("_facebookConnected", &AccountManagementPanel::_facebookConnected);
  Field("_mobilePlatform", &AccountManagementPanel::_mobilePlatform);
  Field("_logOut", &AccountManagementPanel::_logOut);
  Field("_loading", &AccountManagementPanel::_loading);
  Handler("ConnectToSocial", &AccountManagementPanel::ConnectToSocial);
  Handler("ConnectToFacebook", &AccountManagementPanel::ConnectToFacebook);
  Handler("OpenAccountDeletionInfoPanel", &AccountManagementPanel::OpenAccountDeletionInfoPanel);
  Handler("LogOut", &AccountManagementPanel::LogOut);
  Handler("DetachFacebook", &AccountManagementPanel::DetachFacebook);
}

}  // namespace Zemlo
