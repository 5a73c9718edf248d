/*
 * Signs in, registers and resets passwords with data typed into forms. Login keeps the whole
 * record so that ConnectGameAccountToYurt can post the same credentials again without a form. The
 * address is kept separately in _email, which the inherited ConfirmEmail and PassNewPassword read
 * through EmailProvider, so one of the steps that set it has to come first.
 */
#include "services/yurt/flows/YurtFormFlow.h"

namespace Halvik {

constexpr const char* FormLoginFailure = "An error occurred during yurt login: ";

Promise<YurtReply> YurtFormFlow::Login(IYurtFormView& loginFormView, const YurtLoginData& loginData) {
  const auto* form = dynamic_cast<const YurtLoginViaForm*>(&loginData);
  if (form == nullptr) return {};
  _loginData = *form;
  if (!ValidateOn(loginFormView, *form)) return Invalid();
  _email = form->Email;
  return LogFailure(OrPending(NetworkController.Login("login", Credentials())), FormLoginFailure);
}

Promise<YurtReply> YurtFormFlow::ConnectGameAccountToYurt() {
  if (!_loginData) return {};
  return LogFailure(OrPending(NetworkController.ConnectGameAccountToYurt("login", Credentials())), FormLoginFailure);
}

// Dereferences _loginData, so it must hold a value: Login assigns it first and
// ConnectGameAccountToYurt checks it. The closure owns a copy, which a later login does not
// change.
YurtNetworkController::FormDataProvider YurtFormFlow::Credentials() const {
  return [data = *_loginData](Form& form) {
    form.emplace_back("email", data.Email);
    form.emplace_back("password", data.Password);
  };
}

Promise<YurtReply> YurtFormFlow::Register(IYurtFormView& registrationFormView, const YurtRegisterData& args) {
  const auto* form = dynamic_cast<const YurtRegisterViaForm*>(&args);
  // The null test must stay first, since the validation dereferences the form.
  if (form == nullptr || !ValidateOn(registrationFormView, *form)) return Invalid();
  _email = form->Email;
  return OrPending(NetworkController.Register(_email, form->Password, form->AcceptTerms, form->AcceptCommunication));
}

Promise<YurtReply> YurtFormFlow::ResetPassword(IYurtFormView& resetPasswordForm,
                                               const ResetPasswordData& resetPasswordData) {
  if (!ValidateOn(resetPasswordForm, resetPasswordData)) return Invalid();
  const WeakYurtFormView view = resetPasswordForm;
  const Promise<YurtReply> request = OrPending(NetworkController.ResetPassword(resetPasswordData.Email));
  // The reply can arrive after the caller's data and the form are gone, hence the copied email and
  // the weak view.
  return request.Then(this, [this, view, email = resetPasswordData.Email](const YurtReply& reply) {
    if (!reply || reply->Status != "confirm_email") {
      view.ShowInfoMessage(YurtFailureTag(reply));
      return Promise<YurtReply>();
    }
    // Stored only after the service asks for the code, so a refused reset leaves the earlier
    // address in place.
    _email = email;
    return Promise<YurtReply>::Resolved(reply);
  });
}

Promise<YurtReply> YurtFormFlow::PassNewPassword(IYurtFormView& passNewPasswordForm,
                                                 const PassedNewPasswordData& passedNewPasswordData) {
  if (!ValidateOn(passNewPasswordForm, passedNewPasswordData)) return Invalid();
  return OrPending(NetworkController.ResetPasswordConfirm(EmailProvider(), passedNewPasswordData.Password,
                                                          passedNewPasswordData.Code));
}

}  // namespace Halvik
