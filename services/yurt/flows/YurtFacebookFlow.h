#pragma once

#include "services/yurt/flows/YurtFlow.h"

namespace Halvik {

// Signs in with Facebook, which is also how such an account is registered. If the player cancels the Facebook login,
// the promise stays pending. A Facebook user who was not signed in to the game before does not stay signed in to it.
class YurtFacebookFlow : public YurtFlow {
 public:
  using YurtFlow::YurtFlow;

  Promise<YurtReply> Login(IYurtFormView&, const YurtLoginData&) override { return SignIn(); }
  Promise<YurtReply> ConnectGameAccountToYurt() override;
  Promise<YurtReply> Register(IYurtFormView&, const YurtRegisterData&) override { return SignIn(); }
  Promise<YurtReply> AcceptTerms(IYurtFormView& acceptTermsForm, const AcceptTermsData& termsData) override;

 private:
  Promise<YurtReply> SignIn();
  YurtNetworkController::FormDataProvider TokenFields() const;

  Form _tokens;  // "token" and "auth_token" of the last login
};

}  // namespace Halvik
