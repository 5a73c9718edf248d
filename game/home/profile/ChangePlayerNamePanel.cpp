#include "engine/base/Utf8.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/input/MarletInputField.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerActions.h"
#include "game/home/profile/PlayerNameCheck.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// Asks for the player's name and nothing else.
class ChangePlayerNamePanel : public GamePanel, public IEventListener<CheckName> {
 public:
  void OnEvent(CheckName& answer) override;
  void RequestRefreshedData() override { _check.AskAgain(); }

 protected:
  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct ChangePlayerNamePanelType;

  void OnInputValueChanged(const std::string& name);
  void ChangeName();

  static std::string CurrentName();

  Ref<MarletInputField> _inputField;
  Ref<TextSetter> _characterLimitText;
  Ref<MultiSwitch> _nameAvailable;
  Ref<MultiSwitch> _button;
  Ref<Label> _errorMessage;

  bool _isSaving = false;
  PlayerNameCheck _check;
};

TYPE(ChangePlayerNamePanel, GamePanel) {
  Field("_inputField", &ChangePlayerNamePanel::_inputField);
  Field("_characterLimitText", &ChangePlayerNamePanel::_characterLimitText);
  Field("_nameAvailable", &ChangePlayerNamePanel::_nameAvailable);
  Field("_button", &ChangePlayerNamePanel::_button);
  Field("_errorMessage", &ChangePlayerNamePanel::_errorMessage);
  Handler("ChangeName", &ChangePlayerNamePanel::ChangeName);
}

void ChangePlayerNamePanel::Awake() {
  GamePanel::Awake();
  _inputField->ValueChanged.Add(this, &ChangePlayerNamePanel::OnInputValueChanged);
}

void ChangePlayerNamePanel::OnEnable() {
  GamePanel::OnEnable();
  GameServices::Subscribe<CheckName>(this);
  _isSaving = false;
  _check.Reset();
  _inputField->SetTextSilently(CurrentName());
  OnInputValueChanged(_inputField->Text());
}

void ChangePlayerNamePanel::OnDisable() {
  GameServices::Unsubscribe<CheckName>(this);
  GamePanel::OnDisable();
}

std::string ChangePlayerNamePanel::CurrentName() {
  const Root* root = GameServices::Data();
  return root == nullptr || !root->Player ? "" : root->Player->Name.Value();
}

void ChangePlayerNamePanel::OnInputValueChanged(const std::string& name) {
  _characterLimitText->SetText(Utf8::Length(name), _inputField->CharacterLimit());
  _errorMessage->SetText("");
  _nameAvailable->SetState(true);
  _button->SetState(false);
  _check.Ask(name);
}

void ChangePlayerNamePanel::OnEvent(CheckName& answer) {
  _check.OnAnswered();
  _errorMessage->SetText(answer.Value());
  _nameAvailable->SetState(answer.IsLastNameAvailable());
  _button->SetState(_check.IsAvailable());
}

void ChangePlayerNamePanel::ChangeName() {
  const std::string name = _inputField->Text();
  if (name.empty() || name == CurrentName()) {
    if (name == CurrentName()) Close();
    return;
  }
  const Gameplay* game = GameServices::Game();
  if (_isSaving || game == nullptr) return;
  _isSaving = true;
  game->PlayerActions->ChangePlayerName(name, WhileAlive(this, [this](bool isSuccess) {
                                          _isSaving = false;
                                          if (isSuccess) Close();
                                        }));
}

}  // namespace Zemlo
