#include "services/yurt/flows/YurtFacebookFlow.h"

#include "framework/core/FindService.h"
#include "services/platform/IFacebook.h"

namespace Halvik {

constexpr const char* FacebookLoginEndpoint = "facebook-login";

Promise<YurtReply> YurtFacebookFlow::SignIn() {
  auto* facebook = FindService<IFacebook>();
  if (facebook == nullptr) return {};
  const Promise<FacebookResponse> login;
  facebook->LoginWithFriends([login](const FacebookResponse& response) { login.Resolve(response); });
  return login.Then(this, [this](const FacebookResponse& response) {
    if (response.IsCancelled()) return Promise<YurtReply>();
    if (!response.IsSuccessfulResult()) {
      Logger->Info("An error occurred during facebook login: " + response.ErrorMessage());
      return Promise<YurtReply>::Resolved();
    }
    _tokens.clear();
    AddCurrentTokens(_tokens);
    return LogFailure(OrPending(NetworkController.Login(FacebookLoginEndpoint, AddCurrentTokens)),
                      "An error occurred during yurt facebook login: ");
  });
}

Promise<YurtReply> YurtFacebookFlow::ConnectGameAccountToYurt() {
  return OrPending(NetworkController.ConnectGameAccountToYurt(FacebookLoginEndpoint, AddCurrentTokens));
}

Promise<YurtReply> YurtFacebookFlow::AcceptTerms(IYurtFormView& acceptTermsForm, const AcceptTermsData& termsData) {
  return SendTerms(acceptTermsForm, termsData, FacebookLoginEndpoint, _tokens);
}

void YurtFacebookFlow::AddCurrentTokens(Form& form) {
  auto* facebook = FindService<IFacebook>();
  if (facebook == nullptr) return;
  const IFacebookLogin& login = facebook->LoginInfo();
  if (auto token = login.AccessToken(); !token.empty()) form.emplace_back("token", std::move(token));
  if (auto token = login.AuthorizationToken(); !token.empty()) form.emplace_back("auth_token", std::move(token));
}

}  // namespace Halvik
