#pragma once

#include "services/yurt/flows/YurtFlow.h"

namespace Halvik {

// Signs in with Facebook, which is also how such an account is registered. If the player cancels the Facebook login,
// the promise stays pending.
class YurtFacebookFlow : public YurtFlow {
 public:
  using YurtFlow::YurtFlow;

  Promise<YurtReply> Login(IYurtFormView&, const YurtLoginData&) override { return SignIn(); }
  Promise<YurtReply> ConnectGameAccountToYurt() override;
  Promise<YurtReply> Register(IYurtFormView&, const YurtRegisterData&) override { return SignIn(); }
  Promise<YurtReply> AcceptTerms(IYurtFormView& acceptTermsForm, const AcceptTermsData& termsData) override;

 private:
  static void AddCurrentTokens(Form& form);
  Promise<YurtReply> SignIn();

  Form _tokens;  // "token" and "auth_token" of the last login
};

}  // namespace Halvik
