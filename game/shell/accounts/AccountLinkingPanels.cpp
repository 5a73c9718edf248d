/*
 * Popups that ask the player about linking or switching accounts and answer through callbacks.
 * AccountsPanel keeps the close callback of the config and runs it when the player dismisses the
 * popup, by button or by the Android back key. The derived panels fill their hero slots from the
 * ids in their own config type, and their buttons run the actions stored there. Those buttons do
 * not close the panel themselves, whereas a dismissal closes it first and then reports it.
 */
#include "framework/core/device/DeviceInfo.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/panels/ConfiguredPanel.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "services/accounts/AccountsPanelConfigs.h"
#include "services/accounts/HeroInfoSlot.h"

// The questions of the AccountsController. It decides what their buttons do, and closes them.
namespace Zemlo {

class AccountsPanel : public Halvik::GamePanel<> {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    Halvik::GamePanel<>::Setup(config, tabIndex);
    // A config of another type clears the callback, so that one left from an earlier Setup()
    // cannot run for the new question.
    const auto* own = dynamic_cast<const AccountsPanelConfig*>(config.get());
    _onUserClose = own == nullptr ? nullptr : own->OnUserClose;
  }
  // The back key counts as a dismissal, so the callback runs here too and whoever asked is not
  // left without an answer.
  void OnAndroidBackButton() override { OnUserClose(); }

  void OnUserClose() {
    // The copy is taken first because closing the panel, or the callback itself, may change
    // _onUserClose. After Close() nothing here reads the panel's fields: Run() is static and works
    // on the copy.
    const auto onUserClose = _onUserClose;
    Close();
    Run(onUserClose);
  }

 protected:
  // Takes a copy, because the action may replace the config that holds it.
  static void Run(std::function<void()> action) {
    // Calling an empty std::function throws, so an action that was not supplied is skipped.
    if (action) action();
  }

 private:
  std::function<void()> _onUserClose;
};

TYPE(AccountsPanel, Halvik::GamePanel<>) {
  // Registered once on the base; the derived panels below add handlers for their own buttons
  // alone.
  Handler("OnUserClose", &AccountsPanel::OnUserClose);
}

// The outside account belongs to another hero.
class SelectAccountToConnectPanel : public Halvik::ConfiguredPanel<SelectAccountToConnectConfig, AccountsPanel> {
  friend struct SelectAccountToConnectPanelType;

  // Both heroes are shown side by side, so that the player can compare them before choosing which
  // one to keep playing.
  void OnSetup(const Config& config, int) override {
    _localHeroInfo->Setup(config.LocalHeroId);
    _connectedHeroInfo->Setup(config.ConnectedHeroId);
  }
  // The action is looked up in the current config at the moment of the press, not stored at setup.
  // If the panel has been set up again, the newer action runs.
  void ConnectCurrentHero() { Run(CurrentConfig().ConnectAction); }
  void LoginToConnectedAccount() { Run(CurrentConfig().LoginAction); }

  Ref<HeroInfoSlot> _localHeroInfo;
  Ref<HeroInfoSlot> _connectedHeroInfo;
};

TYPE(SelectAccountToConnectPanel, AccountsPanel) {
  Field("_localHeroInfo", &SelectAccountToConnectPanel::_localHeroInfo);
  Field("_connectedHeroInfo", &SelectAccountToConnectPanel::_connectedHeroInfo);
  Handler("ConnectCurrentHero", &SelectAccountToConnectPanel::ConnectCurrentHero);
  Handler("LoginToConnectedAccount", &SelectAccountToConnectPanel::LoginToConnectedAccount);
}

// The outside account has no hero yet.
class ConfirmAccountToConnectPanel : public Halvik::ConfiguredPanel<ConfirmAccountToConnectConfig, AccountsPanel> {
  friend struct ConfirmAccountToConnectPanelType;

  void OnSetup(const Config& config, int) override { _heroInfo->Setup(config.HeroId); }
  // Dismissal is the only other way out of this panel, and it goes through the inherited
  // OnUserClose().
  void ConnectCurrentHero() { Run(CurrentConfig().ConnectAction); }

  Ref<HeroInfoSlot> _heroInfo;
};

TYPE(ConfirmAccountToConnectPanel, AccountsPanel) {
  Field("_heroInfo", &ConfirmAccountToConnectPanel::_heroInfo);
  Handler("ConnectCurrentHero", &ConfirmAccountToConnectPanel::ConnectCurrentHero);
}

// The search for an earlier hero has found one, who would replace the hero in play.
class ConfirmAccountToLoginPanel : public Halvik::ConfiguredPanel<ConfirmAccountToLoginConfig, AccountsPanel> {
  friend struct ConfirmAccountToLoginPanelType;

  void OnSetup(const Config& config, int) override {
    // There may be no hero in play. An id of 0 or less hides the slot, and an id such as 42 shows
    // it. The state is set both ways, since the panel may be used again.
    ChangeActive(&_localHeroInfo->Host(), config.LocalHeroId > 0);
    _localHeroInfo->Setup(config.LocalHeroId);
    _heroInfo->Setup(config.HeroId);
  }
  void LoginToConnectedAccount() { Run(CurrentConfig().LoginAction); }

  Ref<HeroInfoSlot> _localHeroInfo;
  Ref<HeroInfoSlot> _heroInfo;
};

TYPE(ConfirmAccountToLoginPanel, AccountsPanel) {
  Field("_localHeroInfo", &ConfirmAccountToLoginPanel::_localHeroInfo);
  Field("_heroInfo", &ConfirmAccountToLoginPanel::_heroInfo);
  Handler("LoginToConnectedAccount", &ConfirmAccountToLoginPanel::LoginToConnectedAccount);
}

// Reads no ids and offers no choice: the inherited dismissal is all it needs.
class ConnectedAccountNotFoundPanel : public AccountsPanel {};

TYPE(ConnectedAccountNotFoundPanel, AccountsPanel) {}

// A new account of the account service can take the current hero or an earlier one.
class YurtAccountCreatedBySocialsPanel
    : public Halvik::ConfiguredPanel<YurtAccountCreatedBySocialsConfig, AccountsPanel> {
  friend struct YurtAccountCreatedBySocialsPanelType;

  // The config is not needed for drawing. The switch is true on iOS and false on any other
  // platform.
  void OnSetup(const Config&, int) override { _iosPlatform->SetState(DeviceInfo::Platform() == Platform::IOS); }
  void CreateNewGameAccount() { Run(CurrentConfig().CreateNewAccount); }
  void LoginByFacebook() { Run(CurrentConfig().FindAndLoginViaFacebook); }
  // The same handler serves both states of _iosPlatform: the switch changes what is shown, and the
  // callback is the same.
  void LoginByMobilePlatform() { Run(CurrentConfig().FindAndLoginViaMobilePlatform); }

  Ref<MultiSwitch> _iosPlatform;
};

TYPE(YurtAccountCreatedBySocialsPanel, AccountsPanel) {
  Field("_iosPlatform", &YurtAccountCreatedBySocialsPanel::_iosPlatform);
  Handler("CreateNewGameAccount", &YurtAccountCreatedBySocialsPanel::CreateNewGameAccount);
  Handler("LoginByFacebook", &YurtAccountCreatedBySocialsPanel::LoginByFacebook);
  Handler("LoginByMobilePlatform", &YurtAccountCreatedBySocialsPanel::LoginByMobilePlatform);
}

}  // namespace Zemlo
