/*
 * Gives one login routine three callers, namely a command, a view's handler and a link handler, so
 * that each starts the same login with the same options. A separate button opens the account page.
 * The controller is looked up at the moment of use, and no class here keeps it between clicks.
 */
#include "engine/base/Command.h"
#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/ui/input/LinkOpener.h"
#include "services/yurt/YurtController.h"

// Buttons and links that lead to the account service. Without its controller they do nothing.
namespace Halvik {

namespace {

// Signs in and offers to link the current game account.
void StartYurtLogin() {
  auto* yurt = FindService<YurtController>();
  if (yurt == nullptr) return;
  // Runs after the login has answered and keeps the raw controller pointer until then, so the
  // controller has to live at least that long.
  const auto offerLink = [yurt](const std::shared_ptr<const YurtLoggedInStatus>& status) {
    if (status->LoginResponse.PlayerCanBeConnectedToYurt()) yurt->ConnectGameAccountToYurt();
  };
  yurt->LoginToYurtAccount(
      {.OnLoggedIn = offerLink, .ShouldDownloadGameAccountToken = true, .CallConnectAutomatically = true});
}

}  // namespace

COMMANDS("yurt.") {
  Command("login", &StartYurtLogin, "opens the account service's login form");
}

class YurtLoginView : public Component {
 public:
  void Login() { StartYurtLogin(); }
};

TYPE(YurtLoginView, Component) {
  Handler("Login", &YurtLoginView::Login);
}

class YurtLoginLinkHandler : public LinkHandler {
 public:
  // Only the beginning is compared, so longer links that start this way match too, and Handle
  // ignores the rest.
  bool CanHandle(const std::string& url) const override { return url.starts_with("yurt_login"); }
  void Handle(const std::string&) override { StartYurtLogin(); }
};

TYPE(YurtLoginLinkHandler, LinkHandler) {}

class GoToYurtPageButton : public Component {
 public:
  void OpenYurtPage() {
    if (auto* yurt = FindService<YurtController>()) yurt->OpenYurtPage();
  }
};

TYPE(GoToYurtPageButton, Component) {
  Handler("OpenYurtPage", &GoToYurtPageButton::OpenYurtPage);
}

}  // namespace Halvik
