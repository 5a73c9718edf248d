/*
 * Gets an ID token from GmailLogin, stores it in _token and posts it to the account service.
 * Linking and accepting the terms send the stored token again, so SignIn has to obtain one first.
 */
#include "services/yurt/flows/YurtGmailFlow.h"

#include "services/yurt/google/GmailLogin.h"

namespace Halvik {

constexpr const char* GmailLoginEndpoint = "gmail-login";
constexpr const char* GmailLoginFailure = "An error occurred during gmail login: ";
constexpr const char* MissingIdToken = "Something went wrong with Gmail login, ID token is empty";

Promise<YurtReply> YurtGmailFlow::SignIn() {
  const Promise<YurtReply> reply = GmailLogin::SignIn().Then(this, [this](const GmailLoginData& data) {
    if (data.IsCancelled) return Promise<YurtReply>::Rejected(MissingIdToken);
    if (data.IdToken.empty()) {
      // Logged here because this branch resolves, and LogFailure reports rejections only.
      Logger->Info(std::string(GmailLoginFailure) + MissingIdToken);
      return Promise<YurtReply>::Resolved();  // the form reports it
    }
    Logger->Info("Yurt login via Gmail");
    // Must precede the request, because TokenField copies _token when it is called.
    _token = data.IdToken;
    const auto request = NetworkController.Login(GmailLoginEndpoint, TokenField());
    // Unlike OrPending, a busy controller gives a rejection here, so the caller hears of it and
    // LogFailure logs it.
    return request ? *request : Promise<YurtReply>::Rejected("another request is pending");
  });
  return LogFailure(reply, GmailLoginFailure);
}

Promise<YurtReply> YurtGmailFlow::ConnectGameAccountToYurt() {
  return OrPending(NetworkController.ConnectGameAccountToYurt(GmailLoginEndpoint, TokenField()));
}

Promise<YurtReply> YurtGmailFlow::AcceptTerms(IYurtFormView& acceptTermsForm, const AcceptTermsData& termsData) {
  return SendTerms(acceptTermsForm, termsData, GmailLoginEndpoint, {{"token", _token}});
}

YurtNetworkController::FormDataProvider YurtGmailFlow::TokenField() const {
  return [token = _token](Form& form) { form.emplace_back("token", token); };
}

}  // namespace Halvik
