/*
 * Implements what the account forms share. While a form is enabled, each text field below it
 * reports changes to OnInputChanged; disabling it ends the subscriptions and wipes the passwords.
 */
#include "services/yurt/views/YurtFormView.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Halvik {

ENUM(YurtPanelType, YurtLoginFormView, YurtRegistrationFormView, YurtAcceptTerms, YurtConfirmCode, YurtForgotPassword,
     YurtPassNewPassword, YurtConfirmConnectAccount, YurtAccountCreated, YurtPasswordResetSuccessfully);

TYPE(YurtFormViewBase, GamePanel<>) {
  Field("_errorMessage", &YurtFormViewBase::_errorMessage);
  Field("_submitEnabled", &YurtFormViewBase::_submitEnabled);
  Handler("CloseByUserClick", &YurtFormViewBase::CloseByUserClick);
}

void YurtFormViewBase::ShowInfoMessage(const std::string& messageTag) {
  _errorMessage->Setup(messageTag, messageTag);
  _errorMessage->SetText("");
}

// Trims spaces and tabs at both ends: " a@b " gives "a@b". For all-blank text the first search
// returns npos, and npos + 1 wraps to 0, so everything is erased.
std::string YurtFormViewBase::ReadEmail(const TextInput& input) {
  constexpr std::string_view blanks = " \t";
  std::string email = input.Text();
  email.erase(email.find_last_not_of(blanks) + 1);
  email.erase(0, email.find_first_not_of(blanks));
  return email;
}

void YurtFormViewBase::CloseByUserClick() {
  // Copied first, so the callback that runs after Close is the one that was set when the user
  // clicked.
  const auto onUserCloseView = _onUserCloseView;
  Close();
  if (onUserCloseView) onUserCloseView();
}

void YurtFormViewBase::OnEnable() {
  for (TextInput* input : Host().GetComponentsInChildren<TextInput>(true)) {
    input->ValueChanged.Add(this, &YurtFormViewBase::OnInputChanged);
    _inputs.emplace_back(input);
  }
}

// Closed panels are kept, so a password left in its field would be there for the next person who opens the form.
void YurtFormViewBase::OnDisable() {
  // The list is emptied up front, and fields destroyed in the meantime are skipped.
  for (const Ref<TextInput>& input : std::exchange(_inputs, {})) {
    if (!input) continue;
    input->ValueChanged.Remove(this, &YurtFormViewBase::OnInputChanged);
    if (input->IsPassword()) input->SetTextSilently("");
  }
}

}  // namespace Halvik
