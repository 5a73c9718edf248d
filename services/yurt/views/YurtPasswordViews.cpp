/*
 * Provides the two forms of a password reset and the panel that reports success. The first form
 * passes on an email address, the second a new password, its repetition and the emailed code. Both
 * report each change and submit on Confirm, leaving every check to the callbacks.
 */
#include "engine/base/Type.h"
#include "services/yurt/views/YurtFormView.h"

// The panels that reset a password. They are used only through their templates and configs.
namespace Halvik {

class YurtResetPasswordFormView : public YurtFormView<ResetPasswordData> {
 private:
  friend struct YurtResetPasswordFormViewType;

  void OnInputChanged() override { NotifyDataChanged({ReadEmail(*_email)}); }
  void Confirm() { Submit({ReadEmail(*_email)}); }

  Ref<TextInput> _email;
};

TYPE(YurtResetPasswordFormView, YurtFormViewBase) {
  Field("_email", &YurtResetPasswordFormView::_email);
  Handler("Confirm", &YurtResetPasswordFormView::Confirm);
}

class YurtPassNewPasswordFormView : public YurtFormView<PassedNewPasswordData> {
 private:
  friend struct YurtPassNewPasswordFormViewType;

  void OnDisable() override {
    // The base must still run, as it unsubscribes from the fields and clears the passwords. The
    // code is cleared here because the base wipes only password fields.
    YurtFormView::OnDisable();
    if (_code) _code->SetTextSilently("");  // the next email brings another one
  }
  // The values are matched by position, so their order must follow the members of
  // PassedNewPasswordData.
  PassedNewPasswordData FormData() const { return {_password->Text(), _confirmPassword->Text(), _code->Text()}; }
  void OnInputChanged() override { NotifyDataChanged(FormData()); }
  void Confirm() { Submit(FormData()); }

  Ref<TextInput> _password;
  Ref<TextInput> _confirmPassword;
  Ref<TextInput> _code;
};

TYPE(YurtPassNewPasswordFormView, YurtFormViewBase) {
  Field("_password", &YurtPassNewPasswordFormView::_password);
  Field("_confirmPassword", &YurtPassNewPasswordFormView::_confirmPassword);
  Field("_code", &YurtPassNewPasswordFormView::_code);
  Handler("Confirm", &YurtPassNewPasswordFormView::Confirm);
}

class YurtPasswordResetSuccessfully : public GamePanel<> {};

TYPE(YurtPasswordResetSuccessfully, GamePanel<>) {}

}  // namespace Halvik
