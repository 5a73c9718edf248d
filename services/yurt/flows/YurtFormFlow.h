#pragma once

#include <optional>

#include "services/yurt/flows/YurtFlow.h"

namespace Halvik {

// Signs in with an email address and a password.
class YurtFormFlow : public YurtFlow {
 public:
  using YurtFlow::YurtFlow;

  Promise<YurtReply> Login(IYurtFormView& loginFormView, const YurtLoginData& loginData) override;
  Promise<YurtReply> ConnectGameAccountToYurt() override;
  Promise<YurtReply> Register(IYurtFormView& registrationFormView, const YurtRegisterData& args) override;
  // Resolves only if a code was sent. Any other outcome is shown on the form.
  Promise<YurtReply> ResetPassword(IYurtFormView& resetPasswordForm,
                                   const ResetPasswordData& resetPasswordData) override;
  Promise<YurtReply> PassNewPassword(IYurtFormView& passNewPasswordForm,
                                     const PassedNewPasswordData& passedNewPasswordData) override;

 protected:
  std::string EmailProvider() const override { return _email; }

 private:
  YurtNetworkController::FormDataProvider Credentials() const;

  std::string _email;
  std::optional<YurtLoginViaForm> _loginData;
};

}  // namespace Halvik
