#pragma once

#include <memory>
#include <string>

#include "services/yurt/model/IYurtFormView.h"
#include "services/yurt/model/YurtFormValidator.h"
#include "services/yurt/network/YurtNetworkController.h"

namespace Halvik {

// One way of signing in. It validates the forms of a dialogue, posts them and remembers what later steps need.
//
// The operations reject invalid data after showing the reason on the form. Their promise stays pending if the network
// controller is busy. A step that the flow does not have resolves without a reply.
class YurtFlow : public Tracked {
 public:
  YurtFlow(YurtNetworkController& networkController, std::shared_ptr<ILogger> logger)
      : NetworkController(networkController), Logger(std::move(logger)) {}
  virtual ~YurtFlow() = default;

  bool HadToAcceptTerms() const { return _hadToAcceptTerms; }

  virtual Promise<YurtReply> Login(IYurtFormView& loginFormView, const YurtLoginData& loginData) = 0;
  // Repeats the login, this time confirming the link.
  virtual Promise<YurtReply> ConnectGameAccountToYurt() = 0;
  virtual Promise<YurtReply> Register(IYurtFormView& registrationFormView, const YurtRegisterData& args) = 0;
  virtual Promise<YurtReply> AcceptTerms(IYurtFormView& acceptTermsForm, const AcceptTermsData& termsData);
  virtual Promise<YurtReply> ResetPassword(IYurtFormView& resetPasswordForm,
                                           const ResetPasswordData& resetPasswordData);
  virtual Promise<YurtReply> PassNewPassword(IYurtFormView& passNewPasswordForm,
                                             const PassedNewPasswordData& passedNewPasswordData);
  Promise<YurtReply> ConfirmEmail(IYurtFormView& confirmCodeForm, const ConfirmCodeData& args);

 protected:
  using Form = YurtNetworkController::Form;

  virtual std::string EmailProvider() const { return {}; }

  // Shows the validation message, which is empty for valid data.
  template <class T>
  static bool ValidateOn(IYurtFormView& view, const T& data) {
    const YurtValidation validation = YurtFormValidator::Validate(data);
    view.ShowInfoMessage(validation.Message);
    return validation.IsValid;
  }
  static Promise<YurtReply> Invalid() { return Promise<YurtReply>::Rejected(""); }
  static Promise<YurtReply> OrPending(const YurtNetworkController::Request& request);
  // Returns `reply`, and logs `prefix` and the reason if it is rejected.
  Promise<YurtReply> LogFailure(const Promise<YurtReply>& reply, const std::string& prefix) const;
  // The terms step of the social flows.
  Promise<YurtReply> SendTerms(IYurtFormView& view, const AcceptTermsData& data, const std::string& endpoint,
                               Form tokens);

  YurtNetworkController& NetworkController;
  const std::shared_ptr<ILogger> Logger;

 private:
  bool _hadToAcceptTerms = false;
};

}  // namespace Halvik
