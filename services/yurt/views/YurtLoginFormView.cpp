/*
 * Connects the login form's fields and buttons to the callbacks of its config. FormData gathers
 * the typed credentials for both change reports and the Login button, while the links to
 * registration and password recovery call their own callbacks.
 */
#include "services/yurt/views/YurtLoginFormView.h"

#include "engine/base/Type.h"

namespace Halvik {

TYPE(YurtLoginFormView, YurtFormViewBase) {
  Field("_email", &YurtLoginFormView::_email);
  Field("_password", &YurtLoginFormView::_password);
  Field("_loadingGameTokenSwitch", &YurtLoginFormView::_loadingGameTokenSwitch);
  Handler("Login", &YurtLoginFormView::Login);
  Handler("LoginViaFb", &YurtLoginFormView::LoginViaFb);
  Handler("LoginViaGmail", &YurtLoginFormView::LoginViaGmail);
  Handler("Register", &YurtLoginFormView::Register);
  Handler("ForgotPassword", &YurtLoginFormView::ForgotPassword);
}

void YurtLoginFormView::Clear() {
  _email->SetText("");
  _password->SetText("");
  ShowInfoMessage("");
}

// Only the email is trimmed; the password goes on exactly as typed, since blanks may belong to it.
YurtLoginViaForm YurtLoginFormView::FormData() const {
  YurtLoginViaForm data;
  data.Email = ReadEmail(*_email);
  data.Password = _password->Text();
  return data;
}

void YurtLoginFormView::Register() {
  if (_config.OnRegistrationRequested) _config.OnRegistrationRequested();
}

void YurtLoginFormView::ForgotPassword() {
  if (_config.OnForgotPasswordRequested) _config.OnForgotPasswordRequested();
}

}  // namespace Halvik
