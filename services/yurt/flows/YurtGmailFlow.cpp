#include "services/yurt/flows/YurtGmailFlow.h"

#include "services/yurt/google/GmailLogin.h"

namespace Halvik {

constexpr const char* GmailLoginEndpoint = "gmail-login";

Promise<YurtReply> YurtGmailFlow::SignIn() {
  const Promise<YurtReply> reply = GmailLogin::SignIn().Then(this, [this](const GmailLoginData& data) {
    if (data.IdToken.empty()) {
      return Promise<YurtReply>::Rejected("Something went wrong with Gmail login, ID token is empty");
    }
    Logger->Info("Yurt login via Gmail");
    _token = data.IdToken;
    const auto request = NetworkController.Login(GmailLoginEndpoint, TokenField());
    return request ? *request : Promise<YurtReply>::Rejected("another request is pending");
  });
  return LogFailure(reply, "An error occurred during gmail login: ");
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
