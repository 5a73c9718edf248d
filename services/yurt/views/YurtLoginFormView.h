/*
 * Declares the login form, whose three login buttons submit different kinds of the same login
 * record through one callback.
 */
#pragma once

#include "services/yurt/views/YurtFormView.h"

namespace Halvik {

class YurtLoginFormView : public YurtFormView<YurtLoginData, YurtLoginFormConfig> {
 public:
  // True while the game account's joining token is being fetched.
  void LoadingGameToken(bool state) { _loadingGameTokenSwitch = state; }
  void Clear();

 private:
  friend struct YurtLoginFormViewType;

  YurtLoginViaForm FormData() const;
  void OnInputChanged() override { NotifyDataChanged(FormData()); }
  void Login() { Submit(FormData()); }
  // This and the Gmail variant submit a record without the typed email and password, so both work
  // with empty fields.
  void LoginViaFb() { Submit(YurtLoginViaFb()); }
  void LoginViaGmail() { Submit(YurtLoginViaGmail()); }
  void Register();
  void ForgotPassword();

  Ref<TextInput> _email;
  Ref<TextInput> _password;
  BoolMultiSwitchProperty _loadingGameTokenSwitch;
};

}  // namespace Halvik
