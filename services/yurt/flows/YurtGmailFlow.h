#pragma once

#include "services/yurt/flows/YurtFlow.h"

namespace Halvik {

// Signs in with Google, which is also how such an account is registered. A failed or cancelled Google sign-in rejects
// the promise.
class YurtGmailFlow : public YurtFlow {
 public:
  using YurtFlow::YurtFlow;

  Promise<YurtReply> Login(IYurtFormView&, const YurtLoginData&) override { return SignIn(); }
  Promise<YurtReply> ConnectGameAccountToYurt() override;
  Promise<YurtReply> Register(IYurtFormView&, const YurtRegisterData&) override { return SignIn(); }
  Promise<YurtReply> AcceptTerms(IYurtFormView& acceptTermsForm, const AcceptTermsData& termsData) override;

 private:
  Promise<YurtReply> SignIn();
  YurtNetworkController::FormDataProvider TokenField() const;

  std::string _token;
};

}  // namespace Halvik
