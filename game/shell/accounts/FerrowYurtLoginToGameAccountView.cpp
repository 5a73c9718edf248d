#include "engine/base/Type.h"
#include "game/shell/accounts/SignedInIds.h"
#include "parts/core/controller/PartsContainer.h"
#include "services/accounts/AccountsController.h"
#include "services/accounts/YurtLoginToGameAccountView.h"

namespace Zemlo {

// Lets the AccountsController choose between linking the current hero and switching, then restarts the game.
class FerrowYurtLoginToGameAccountView : public YurtLoginToGameAccountView {
  bool CallConnectAutomatically() const override { return false; }

  void ResumeLogin() override {
    auto* accounts = PartsContainer::Get<AccountsController>();
    if (accounts != nullptr && accounts->HasStepToResume()) {
      accounts->Resume();
    } else {
      YurtLoginToGameAccountView::ResumeLogin();
    }
  }

  // The callbacks must not depend on this view, whose panel may be destroyed before the server responds.
  void LoginToGameAccountViaYurt(std::shared_ptr<const YurtLoggedInStatus> status) override {
    auto* accounts = PartsContainer::Get<AccountsController>();
    if (accounts == nullptr) {
      YurtLoginToGameAccountView::LoginToGameAccountViaYurt(std::move(status));
      return;
    }
    accounts->ContinueLogging(
        {.YurtLoggedInStatus = std::move(status),
         .OnLoggedInToGameAccount = RestartGame,
         .LoginViaFacebookAction = [] { SwitchToLinkedHero(SignedInFacebookIds()); },
         .LoginViaMobilePlatformAction = [] { SwitchToLinkedHero(SignedInMobilePlatformIds()); }});
  }

  void OnLoggedInToGameAccount() override { RestartGame(); }
};

TYPE(FerrowYurtLoginToGameAccountView, YurtLoginToGameAccountView) {}

}  // namespace Zemlo
