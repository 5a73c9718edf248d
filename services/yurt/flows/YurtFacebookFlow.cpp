/*
 * Runs the Facebook login, keeps its tokens and posts them to the account service. SignIn fills
 * _tokens, and the link and terms requests then send the same pairs again, so they depend on an
 * earlier SignIn that succeeded. TokenFields gives each request its own copy of the pairs.
 */
#include "services/yurt/flows/YurtFacebookFlow.h"

#include "framework/core/FindService.h"
#include "services/platform/IFacebook.h"

namespace Halvik {

constexpr const char* FacebookLoginEndpoint = "facebook-login";

Promise<YurtReply> YurtFacebookFlow::SignIn() {
  auto* facebook = FindService<IFacebook>();
  if (facebook == nullptr) return {};
  // Read before the login starts, because the login can change the user. With "" before and "42"
  // after, the ids differ and LogOut follows; with "42" both times the session stays.
  const std::string gameUser = facebook->IsLoggedIn() ? facebook->LoginInfo().UserId() : "";
  const Promise<FacebookResponse> login;
  facebook->LoginWithFriends([login](const FacebookResponse& response) { login.Resolve(response); });
  return login.Then(this, [this, facebook, gameUser](const FacebookResponse& response) {
    if (response.IsCancelled()) return Promise<YurtReply>();
    if (!response.IsSuccessfulResult()) {
      Logger->Info("An error occurred during facebook login: " + response.ErrorMessage());
      return Promise<YurtReply>::Resolved();
    }
    const IFacebookLogin& user = facebook->LoginInfo();
    // Clearing first keeps a token of an earlier login from being sent when the new one is empty.
    // The tokens are copied before LogOut, and the request reads just these copies.
    _tokens.clear();
    if (auto token = user.AccessToken(); !token.empty()) _tokens.emplace_back("token", std::move(token));
    if (auto token = user.AuthorizationToken(); !token.empty()) _tokens.emplace_back("auth_token", std::move(token));
    // Only the account service was meant. The game would link another user to the hero in play.
    if (user.UserId() != gameUser) facebook->LogOut();
    return LogFailure(OrPending(NetworkController.Login(FacebookLoginEndpoint, TokenFields())),
                      "An error occurred during yurt facebook login: ");
  });
}

Promise<YurtReply> YurtFacebookFlow::ConnectGameAccountToYurt() {
  return OrPending(NetworkController.ConnectGameAccountToYurt(FacebookLoginEndpoint, TokenFields()));
}

Promise<YurtReply> YurtFacebookFlow::AcceptTerms(IYurtFormView& acceptTermsForm, const AcceptTermsData& termsData) {
  return SendTerms(acceptTermsForm, termsData, FacebookLoginEndpoint, _tokens);
}

YurtNetworkController::FormDataProvider YurtFacebookFlow::TokenFields() const {
  return [tokens = _tokens](Form& form) { form.insert(form.end(), tokens.begin(), tokens.end()); };
}

}  // namespace Halvik
