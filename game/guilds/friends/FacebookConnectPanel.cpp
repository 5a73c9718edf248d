/*
 * Takes the player through linking the account to Facebook as a chain of callbacks: a tap starts
 * the login, the login's ids go to the server, and the answer either ends the chain or opens a
 * question about relinking. The loading switch is shared by all steps and blocks further taps
 * while it is on. A finished link closes the panel and opens or refreshes the list of friends. The
 * same connection test also decides which panel the component at the end opens.
 */
#include <optional>

#include "framework/core/FindService.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/SocialActions.h"
#include "game/guilds/friends/FriendsPanels.h"
#include "game/model/Root.h"
#include "game/shell/accounts/LoginHelper.h"
#include "game/shell/accounts/SignedInIds.h"
#include "game/shell/contracts/configs/ConfirmPanelConfig.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// Links the player's account to Facebook, and then leads to the friends.
class FacebookConnectPanel : public GamePanel {
 public:
  // Both sides must agree: a login on the device and a link in the player's data. Logged in but
  // not yet linked still gives false.
  static bool IsConnected() {
    const auto* facebook = FindService<IFacebook>();
    const Root& root = Live();
    return facebook != nullptr && facebook->IsLoggedIn() && root.Player && root.Player->IsConnectedToFacebook();
  }
  // Returns early without a connection, so it can also run after a failed link; the panel then
  // stays open for another try.
  static void CheckConnection() {
    if (!IsConnected()) return;
    PanelsManager::Close(PanelType::FacebookConnectPanel);
    if (auto* friends = PanelsManager::GetShowedPanel<GamePanel>(FriendsPanelType::Friends)) {
      friends->RequestRefreshedData();
    } else {
      PanelsManager::Show(FriendsPanelType::Friends);
    }
  }

 private:
  friend struct FacebookConnectPanelType;

  void Awake() override {
    GamePanel::Awake();
    // The helper takes _loading, so the optional stays empty until Awake.
    _loginHelper.emplace(_loading, [this](const IFacebookLogin& login) { OnFacebookLoggedIn(login); });
  }
  // A busy state left from an earlier showing would keep the button dead.
  void OnEnable() override { _loading->SetState(false); }

  void OnClickConnect() {
    if (_loading->State() != 1) _loginHelper->FacebookLogin();
  }

  void OnFacebookLoggedIn(const IFacebookLogin& login) {
    // The answer can arrive after the panel is gone, and both callbacks capture this, hence
    // WhileAlive.
    GameServices::Game()->SocialActions->SetPlatformId(
        FacebookIds(login), WhileAlive(this, [this](bool isLinked) { OnLinkingFinished(isLinked); }),
        WhileAlive(this, [this](const Finished& answer) { AskToRelink(answer); }));
  }
  void OnLinkingFinished(bool isLinked) {
    if (isLinked) {
      LoginHelper::UploadAvatarOnFirstConnect();
    } else if (auto* facebook = FindService<IFacebook>()) {
      facebook->LogOut();  // the account was not linked
    }
    _loading->SetState(false);
    CheckConnection();
  }

  // The account belongs to another hero.
  void AskToRelink(const Finished& answer) {
    // Released before the question, so that a player who declines can press the button again.
    _loading->SetState(false);
    PanelsManager::Show(PanelType::Confirm, std::make_shared<ConfirmPanelConfig>(answer, "T_FACEBOOK_ACCOUNT_WARNING"));
  }

  Ref<MultiSwitch> _loading;

  std::optional<LoginHelper> _loginHelper;
};

TYPE(FacebookConnectPanel, GamePanel) {
  Field("_loading", &FacebookConnectPanel::_loading);
  Handler("OnClickConnect", &FacebookConnectPanel::OnClickConnect);
}

// Leads to the friends, by way of Facebook if the account is not linked yet.
class OpenFacebookFriends : public Component {
  friend struct OpenFacebookFriendsType;

  void Open() {
    if (FacebookConnectPanel::IsConnected()) {
      PanelsManager::Show(FriendsPanelType::Friends);
    } else {
      PanelsManager::Show(PanelType::FacebookConnectPanel);
    }
  }
};

TYPE(OpenFacebookFriends, Component) {
  Handler("Open", &OpenFacebookFriends::Open);
}

}  // namespace Zemlo
