/*
 * Lets the player change the name and allows saving only once the server has found it free. Each
 * edit resets the display and starts a check, whose answer arrives in OnEvent. SaveName may be
 * called before that; the wish is then remembered and carried out when the answer is favourable.
 */
#include "game/home/profile/PlayerNamePanel.h"

#include "engine/base/Utf8.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerActions.h"

namespace Zemlo {

TYPE(PlayerNamePanel, GamePanel) {
  Field("_inputField", &PlayerNamePanel::_inputField);
  Field("_characterLimitText", &PlayerNamePanel::_characterLimitText);
  Field("_nameAvailable", &PlayerNamePanel::_nameAvailable);
  Field("_button", &PlayerNamePanel::_button);
  Field("_errorMessage", &PlayerNamePanel::_errorMessage);
}

void PlayerNamePanel::Awake() {
  GamePanel::Awake();
  _inputField->ValueChanged.Add(this, &PlayerNamePanel::OnInputValueChanged);
}

void PlayerNamePanel::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  _isSaving = false;
  _check.Reset();
  _inputField->SetTextSilently(InitialName());
  // Called directly so that the initial name is checked and the display reset, just as after an
  // edit.
  OnInputValueChanged(_inputField->Text());
}

void PlayerNamePanel::OnInputValueChanged(const std::string& name) {
  _characterLimitText->SetText(Utf8::Length(name), _inputField->CharacterLimit());
  _errorMessage->SetText("");
  // No refusal is shown while the answer is pending, but the button stays off.
  _nameAvailable->SetState(true);
  _button->SetState(false);
  // An edit cancels a remembered save, which was meant for the earlier name.
  _savesOnceChecked = false;
  _check.Ask(name);
}

void PlayerNamePanel::OnEvent(CheckName& answer) {
  _check.OnAnswered();
  if (!_check.IsAnswered()) return;  // the name has changed since
  _errorMessage->SetText(answer.Value());
  _nameAvailable->SetState(answer.IsLastNameAvailable());
  _button->SetState(_check.IsAvailable());
  if (_savesOnceChecked && _check.IsAvailable()) SaveName();
}

void PlayerNamePanel::SaveName() {
  // Becomes false again once the name has been answered, so one wish leads to one save.
  _savesOnceChecked = !_check.IsAnswered();
  if (_isSaving || !_check.IsAvailable()) return;
  _isSaving = true;
  const auto onFinished = [this](bool isSuccess) {
    // Reset on failure too, so that the player can try again.
    _isSaving = false;
    if (isSuccess) OnNameSaved();
  };
  GameServices::Game()->PlayerActions->ChangePlayerName(InputName(), WhileAlive(this, onFinished));
}

}  // namespace Zemlo
