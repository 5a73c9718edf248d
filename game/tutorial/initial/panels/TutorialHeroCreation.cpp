#include "engine/base/Utf8.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/input/MarletInputField.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerActions.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/home/profile/PlayerNameCheck.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/GamePanel.h"
#include "game/tutorial/runner/targets/TutorialTag.h"

namespace Zemlo {

// The first screen of a new player, who chooses a name.
class TutorialHeroCreation : public GamePanel, public IEventListener<CheckName> {
 public:
  void OnEvent(CheckName& answer) override;
  void RequestRefreshedData() override { _check.AskAgain(); }

 protected:
  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct TutorialHeroCreationType;

  void CheckInputName(const std::string& text);
  void ChangeName();
  static std::string SuggestedName();

  Ref<MarletInputField> _inputField;
  Ref<TextSetter> _characterLimitText;
  Ref<MultiSwitch> _nameAvailable;
  Ref<MultiSwitch> _button;
  Ref<Label> _errorMessage;
  Ref<TutorialTag> _tutorialTag;

  PlayerNameCheck _check;
  bool _isSaving = false;
};

TYPE(TutorialHeroCreation, GamePanel) {
  Field("_inputField", &TutorialHeroCreation::_inputField);
  Field("_characterLimitText", &TutorialHeroCreation::_characterLimitText);
  Field("_nameAvailable", &TutorialHeroCreation::_nameAvailable);
  Field("_button", &TutorialHeroCreation::_button);
  Field("_errorMessage", &TutorialHeroCreation::_errorMessage);
  Field("_tutorialTag", &TutorialHeroCreation::_tutorialTag);
  Handler("ChangeName", &TutorialHeroCreation::ChangeName);
}

void TutorialHeroCreation::Awake() {
  GamePanel::Awake();
  _inputField->ValueChanged.Add(this, &TutorialHeroCreation::CheckInputName);
}

void TutorialHeroCreation::OnEnable() {
  GamePanel::OnEnable();
  GameServices::Subscribe<CheckName>(this);
  _isSaving = false;
  _check.Reset();
  _inputField->SetTextSilently(SuggestedName());
  CheckInputName(_inputField->Text());
}

void TutorialHeroCreation::OnDisable() {
  GameServices::Unsubscribe<CheckName>(this);
  GamePanel::OnDisable();
}

// The name of the account with which the player has signed in, or else the server's choice.
std::string TutorialHeroCreation::SuggestedName() {
  const LocalDataManager* localData = GameServices::LocalData();
  const std::string accountName = localData == nullptr ? "" : localData->SocialLoginUserName->Get();
  const Root* root = GameServices::Data();
  return !accountName.empty() || root == nullptr || !root->Player ? accountName : root->Player->Name.Value();
}

void TutorialHeroCreation::CheckInputName(const std::string& text) {
  _characterLimitText->SetText(Utf8::Length(text), _inputField->CharacterLimit());
  _errorMessage->SetText("");
  _nameAvailable->SetState(true);
  _button->SetState(false);
  _check.Ask(text);
}

void TutorialHeroCreation::OnEvent(CheckName& answer) {
  _check.OnAnswered();
  _errorMessage->SetText(answer.Value());
  _nameAvailable->SetState(answer.IsLastNameAvailable());
  _button->SetState(_check.IsAvailable());
}

void TutorialHeroCreation::ChangeName() {
  const std::string name = _inputField->Text();
  if (name.empty()) {
    ErrorNotifier::ShowAlert("T_ENTER_YOUR_NAME");
    return;
  }
  const Gameplay* game = GameServices::Game();
  if (_isSaving || game == nullptr) return;
  _isSaving = true;
  game->PlayerActions->ChangePlayerName(name, WhileAlive(this, [this](bool isSuccess) {
                                          _isSaving = false;
                                          if (isSuccess) _tutorialTag->OnClick();
                                        }));
}

}  // namespace Zemlo
