/*
 * Resumes a Yurt sign-in one frame after the view is enabled, or starts one in LoginByYurt. Both
 * paths lead to LoginToGameAccountViaYurt, which uses the token from the sign-in status to log in
 * to the game account and then calls OnLoggedInToGameAccount. Each step looks up YurtController
 * again and does nothing if it is not there.
 */
#include "services/accounts/YurtLoginToGameAccountView.h"

#include "engine/base/Type.h"
#include "engine/scene/Sequence.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/WhileAlive.h"
#include "services/yurt/YurtController.h"

namespace Halvik {

TYPE(YurtLoginToGameAccountView, Component) {
  Handler("LoginByYurt", &YurtLoginToGameAccountView::LoginByYurt);
}

void YurtLoginToGameAccountView::OnEnable() {
  StartSequence(ResumeLoginNextFrame());
}

// The view's own panel is still being opened when it is enabled, and would cover the resumed ones.
Sequence YurtLoginToGameAccountView::ResumeLoginNextFrame() {
  co_await NextFrame();
  ResumeLogin();
}

void YurtLoginToGameAccountView::ResumeLogin() {
  // The lambda calls a virtual method, so a subclass's override receives the status. It holds a
  // bare `this`, and goes through WhileAlive because a sign-in can outlast the view.
  const auto onLoggedIn = [this](std::shared_ptr<const YurtLoggedInStatus> status) {
    LoginToGameAccountViaYurt(std::move(status));
  };
  if (auto* yurt = FindService<YurtController>()) yurt->ResumeLogin(WhileAlive(this, onLoggedIn));
}

void YurtLoginToGameAccountView::LoginByYurt() {
  auto* yurt = FindService<YurtController>();
  if (yurt == nullptr) return;
  const auto onLoggedIn = [this](std::shared_ptr<const YurtLoggedInStatus> status) {
    LoginToGameAccountViaYurt(std::move(status));
  };
  yurt->LoginToYurtAccount({.OnLoggedIn = WhileAlive(this, onLoggedIn),
                            .ShouldDownloadGameAccountToken = false,
                            .CallConnectAutomatically = CallConnectAutomatically()});
}

void YurtLoginToGameAccountView::LoginToGameAccountViaYurt(std::shared_ptr<const YurtLoggedInStatus> status) {
  auto* yurt = FindService<YurtController>();
  if (yurt == nullptr) return;
  // A null status and a status without a token both become an empty token, and the call is still
  // made.
  yurt->LoginToGameAccountViaYurtToken({.YurtToken = status ? status->LoginResponse.Token.value_or("") : "",
                                        .ShouldConnectGameAccountToYurt = false,
                                        .OnFinish = WhileAlive(this, [this] { OnLoggedInToGameAccount(); })});
}

}  // namespace Halvik
