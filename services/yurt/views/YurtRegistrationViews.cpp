/*
 * Provides the panels from registration to the notice that the account exists: the registration
 * form, the consent form, the code form and the final notice. The three forms build a record from
 * their current state and pass it to the config's callbacks, on a change or on a button press.
 * Consents live in switches, not in text fields, so the subscriptions of the base class don't
 * cover them. The final notice has no data and only tells its opener that it was closed.
 */
#include "engine/base/Type.h"
#include "services/yurt/views/YurtFormView.h"

// The panels that create an account. They are used only through their templates and configs.
namespace Halvik {

class YurtRegistrationFormView : public YurtFormView<YurtRegisterData> {
 private:
  friend struct YurtRegistrationFormViewType;

  void Awake() override {
    // Both consents start as not given, so each one takes an action by the user.
    _termsSwitch = false;
    _communicationSwitch = false;
  }

  // Passes on both passwords untrimmed and uncompared; a mismatch is for the callbacks to handle.
  YurtRegisterViaForm FormData() const {
    YurtRegisterViaForm data;
    data.Email = ReadEmail(*_email);
    data.Password = _password->Text();
    data.ConfirmPassword = _confirmPassword->Text();
    data.AcceptTerms = _termsSwitch;
    data.AcceptCommunication = _communicationSwitch;
    return data;
  }
  void OnInputChanged() override { NotifyDataChanged(FormData()); }

  void ToggleTerms() {
    _termsSwitch = !_termsSwitch;
    // A switch raises no text change, so the new state has to be reported here for the callback to
    // reconsider the submit button.
    OnInputChanged();
  }
  void ToggleCommunication() { _communicationSwitch = !_communicationSwitch; }
  void Register() { Submit(FormData()); }
  // This and the Gmail variant submit a record without the form's fields, so the consents chosen
  // here are not passed along.
  void RegisterViaFb() { Submit(YurtRegisterViaFb()); }
  void RegisterViaGmail() { Submit(YurtRegisterViaGmail()); }

  Ref<TextInput> _email;
  Ref<TextInput> _password;
  Ref<TextInput> _confirmPassword;
  BoolMultiSwitchProperty _termsSwitch;
  BoolMultiSwitchProperty _communicationSwitch;
};

TYPE(YurtRegistrationFormView, YurtFormViewBase) {
  Field("_email", &YurtRegistrationFormView::_email);
  Field("_password", &YurtRegistrationFormView::_password);
  Field("_confirmPassword", &YurtRegistrationFormView::_confirmPassword);
  Field("_termsSwitch", &YurtRegistrationFormView::_termsSwitch);
  Field("_communicationSwitch", &YurtRegistrationFormView::_communicationSwitch);
  Handler("ToggleTerms", &YurtRegistrationFormView::ToggleTerms);
  Handler("ToggleCommunication", &YurtRegistrationFormView::ToggleCommunication);
  Handler("Register", &YurtRegistrationFormView::Register);
  Handler("RegisterViaFb", &YurtRegistrationFormView::RegisterViaFb);
  Handler("RegisterViaGmail", &YurtRegistrationFormView::RegisterViaGmail);
}

// Shown when a Facebook or Google identity signs in for the first time.
class YurtAcceptTermsFormView : public YurtFormView<AcceptTermsData> {
 private:
  friend struct YurtAcceptTermsFormViewType;

  void Awake() override {
    _termsSwitch = false;
    _communicationSwitch = false;
  }

  // Matched by position: terms first, then communication. Swapping them would still compile, as
  // both are flags.
  AcceptTermsData FormData() const { return {_termsSwitch, _communicationSwitch}; }
  void OnInputChanged() override { NotifyDataChanged(FormData()); }

  void ToggleTerms() {
    _termsSwitch = !_termsSwitch;
    OnInputChanged();
  }
  void ToggleCommunication() {
    _communicationSwitch = !_communicationSwitch;
    // Reports both flags again, because the record is passed as a whole.
    OnInputChanged();
  }
  void Accept() { Submit(FormData()); }

  BoolMultiSwitchProperty _termsSwitch;
  BoolMultiSwitchProperty _communicationSwitch;
};

TYPE(YurtAcceptTermsFormView, YurtFormViewBase) {
  Field("_termsSwitch", &YurtAcceptTermsFormView::_termsSwitch);
  Field("_communicationSwitch", &YurtAcceptTermsFormView::_communicationSwitch);
  Handler("ToggleTerms", &YurtAcceptTermsFormView::ToggleTerms);
  Handler("ToggleCommunication", &YurtAcceptTermsFormView::ToggleCommunication);
  Handler("Accept", &YurtAcceptTermsFormView::Accept);
}

class YurtConfirmCodeView : public YurtFormView<ConfirmCodeData> {
 private:
  friend struct YurtConfirmCodeViewType;

  void OnDisable() override {
    // Runs the base's cleanup first, so the form no longer listens to the field when the code is
    // wiped.
    YurtFormView::OnDisable();
    if (_code) _code->SetTextSilently("");  // the next email brings another one
  }
  // The code is passed exactly as typed, without the trimming that emails get.
  void OnInputChanged() override { NotifyDataChanged({_code->Text()}); }
  void Confirm() { Submit({_code->Text()}); }

  Ref<TextInput> _code;
};

TYPE(YurtConfirmCodeView, YurtFormViewBase) {
  Field("_code", &YurtConfirmCodeView::_code);
  Handler("Confirm", &YurtConfirmCodeView::Confirm);
}

class YurtAccountCreatedView : public ConfiguredPanel<YurtAccountCreatedConfig> {
 public:
  // Taking the callback out of the member before closing makes it run at most once per setup, even
  // if Close is called again or the callback itself closes the panel. It runs after the base has
  // closed, so it can open the next panel.
  void Close() override {
    const auto onClose = std::exchange(_onClose, nullptr);
    ConfiguredPanel::Close();
    if (onClose) onClose();
  }

 private:
  // Showing the panel again replaces the callback, including one that has not run yet.
  void OnSetup(const Config& config, int) override { _onClose = config.OnClose; }

  std::function<void()> _onClose;
};

TYPE(YurtAccountCreatedView, GamePanel<>) {}

}  // namespace Halvik
