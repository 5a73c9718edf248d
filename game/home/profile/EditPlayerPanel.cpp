/*
 * Edits the player's name, with a check of it on the way, and shows the picture and its upload.
 * Each change of the input runs OnInputValueChanged, which clears the last verdict and asks
 * _check; the answer comes to OnEvent as a CheckName event. ChangeName sends a name already found
 * available, or sets _savesOnceChecked so that OnEvent sends it. All sending goes through
 * SendName, and OnNameChanged takes the result, shows the name and resets the input.
 */
#include "engine/base/Utf8.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/input/MarletInputField.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/player/PlayerActions.h"
#include "game/flow/player/PlayersCache.h"
#include "game/home/profile/PlayerNameCheck.h"
#include "game/model/Live.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/identity/UserAvatars.h"
#include "game/shell/panels/GamePanel.h"
#include "services/platform/IFacebook.h"

namespace Zemlo {

// Where players change their name and picture. A new name is also saved when the panel closes.
class EditPlayerPanel : public ListeningTo<GamePanel, CheckName> {
 public:
  void OnEvent(CheckName& answer) override;
  void RequestRefreshedData() override { _check.AskAgain(); }
  void Close() override;

 protected:
  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct EditPlayerPanelType;

  void EditName();
  void OnInputFieldFocus(const std::string& text);
  void OnInputValueChanged(const std::string& name);
  void ChangeName();
  void SendName();
  void OnNameChanged(const std::string& name, bool isSuccess);
  void ShowName(const std::string& name);
  void ResetInput();
  // An empty input counts as no change, so it is neither checked nor sent.
  bool IsCurrentName(const std::string& name) const { return name.empty() || name == _currentName; }

  void UploadFacebookAvatar();
  // State 1 turns the info off; any other state turns it on.
  void ToggleFacebookInfo() { _facebookInfoSwitch->SetState(_facebookInfoSwitch->State() != 1); }
  void SetAvatar(bool isUploading, const std::shared_ptr<Sprite>& picture);

  Ref<Label> _playerName;
  Ref<TextSetter> _characterLimitText;
  Ref<UserAvatar> _avatar;
  Ref<MultiSwitch> _uploadingSwitch;
  Ref<MultiSwitch> _facebookSwitch;
  Ref<MultiSwitch> _facebookInfoSwitch;
  Ref<MultiSwitch> _nameAvailable;
  Ref<MultiSwitch> _button;
  Ref<MultiSwitch> _inputFocusedSwitch;
  Ref<MarletInputField> _nameInputField;
  Ref<Label> _errorMessage;

  std::string _currentName;
  std::string _sentName;  // waits for the server's answer
  // Set when the player confirms before the answer has come. A further edit clears it, so only the
  // confirmed text is saved.
  bool _savesOnceChecked = false;
  PlayerNameCheck _check;
};

TYPE(EditPlayerPanel, GamePanel) {
  Field("_playerName", &EditPlayerPanel::_playerName);
  Field("_characterLimitText", &EditPlayerPanel::_characterLimitText);
  Field("_avatar", &EditPlayerPanel::_avatar);
  Field("_uploadingSwitch", &EditPlayerPanel::_uploadingSwitch);
  Field("_facebookSwitch", &EditPlayerPanel::_facebookSwitch);
  Field("_facebookInfoSwitch", &EditPlayerPanel::_facebookInfoSwitch);
  Field("_nameAvailable", &EditPlayerPanel::_nameAvailable);
  Field("_button", &EditPlayerPanel::_button);
  Field("_inputFocusedSwitch", &EditPlayerPanel::_inputFocusedSwitch);
  Field("_nameInputField", &EditPlayerPanel::_nameInputField);
  Field("_errorMessage", &EditPlayerPanel::_errorMessage);
  Handler("EditName", &EditPlayerPanel::EditName);
  Handler("OnInputFieldFocus", &EditPlayerPanel::OnInputFieldFocus);
  Handler("ChangeName", &EditPlayerPanel::ChangeName);
  Handler("UploadFacebookAvatar", &EditPlayerPanel::UploadFacebookAvatar);
  Handler("ToggleFacebookInfo", &EditPlayerPanel::ToggleFacebookInfo);
}

void EditPlayerPanel::Awake() {
  GamePanel::Awake();
  // Subscribed here in code, which is why OnInputValueChanged has no Handler entry above.
  _nameInputField->ValueChanged.Add(this, &EditPlayerPanel::OnInputValueChanged);
}

void EditPlayerPanel::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  ShowName(MyPlayerName());
  ResetInput();

  _avatar->Setup(UserAvatarConfig(MyPlayerId(), /*showLevel=*/false, /*showOnline=*/false, /*showCountryFlag=*/false));
  _uploadingSwitch->SetState(false);
  auto* facebook = FindService<IFacebook>();
  _facebookSwitch->SetState(facebook != nullptr && facebook->IsLoggedIn());
  _facebookInfoSwitch->SetState(false);
  if (auto* avatars = FindService<UserAvatars>()) {
    // OnDisable takes this callback back, so it lasts only while the panel is enabled.
    avatars->SetOnAvatarUploaded(WhileAlive(
        this, [this](bool isUploading, const std::shared_ptr<Sprite>& picture) { SetAvatar(isUploading, picture); }));
  }
}

void EditPlayerPanel::ResetInput() {
  _nameInputField->DeactivateInputField();
  _nameInputField->SetInteractable(false);
  _nameInputField->SetTextSilently("");
  _check.Reset();
  // The text was set silently above, so the counter, the error and the button are brought up to
  // date by hand.
  OnInputValueChanged("");
  _inputFocusedSwitch->SetState(false);
}

void EditPlayerPanel::OnDisable() {
  if (auto* avatars = FindService<UserAvatars>()) avatars->SetOnAvatarUploaded({});
  ListeningWhileEnabled::OnDisable();
}

void EditPlayerPanel::ShowName(const std::string& name) {
  _currentName = name;
  _playerName->SetText(name);
}

void EditPlayerPanel::EditName() {
  _nameInputField->SetInteractable(true);
  _nameInputField->ActivateInputField();
}

void EditPlayerPanel::OnInputFieldFocus(const std::string& text) {
  // An empty field starts from the current name, so the player edits it instead of typing it anew.
  if (text.empty()) _nameInputField->SetText(_currentName);
  _nameInputField->SelectAll();
  _inputFocusedSwitch->SetState(true);
}

void EditPlayerPanel::OnInputValueChanged(const std::string& name) {
  _characterLimitText->SetText(Utf8::Length(name), _nameInputField->CharacterLimit());
  _errorMessage->SetText("");
  _nameAvailable->SetState(true);
  // On for the unchanged name, where ChangeName only resets the input; off for a new name until
  // OnEvent finds it available. Empty input turns it off as well.
  _button->SetState(!name.empty() && IsCurrentName(name));
  _savesOnceChecked = false;
  if (!IsCurrentName(name)) _check.Ask(name);
}

void EditPlayerPanel::OnEvent(CheckName& answer) {
  _check.OnAnswered();
  if (IsCurrentName(_nameInputField->Text()) || !_check.IsAnswered()) return;  // the name has changed since
  _errorMessage->SetText(answer.Value());
  _nameAvailable->SetState(answer.IsLastNameAvailable());
  _button->SetState(_check.IsAvailable());
  if (_savesOnceChecked && _check.IsAvailable()) SendName();
}

void EditPlayerPanel::ChangeName() {
  if (IsCurrentName(_nameInputField->Text())) {
    ResetInput();
    return;
  }
  // A refused name is answered but not available, so it sets no flag and sends nothing.
  _savesOnceChecked = !_check.IsAnswered();
  if (_check.IsAvailable()) SendName();
}

void EditPlayerPanel::SendName() {
  const std::string name = _nameInputField->Text();
  // Stops a second request for the same name, for example when the panel closes before the answer
  // to ChangeName.
  if (IsCurrentName(name) || name == _sentName) return;
  _sentName = name;
  GameServices::Game()->PlayerActions->ChangePlayerName(
      name, WhileAlive(this, [this, name](bool isSuccess) { OnNameChanged(name, isSuccess); }));
}

void EditPlayerPanel::OnNameChanged(const std::string& name, bool isSuccess) {
  // If a second name was sent meanwhile, _sentName holds that one and must stay. Clearing it on
  // failure too lets the same name be tried again.
  if (_sentName == name) _sentName.clear();
  // After a failure the input stays as it is, so the player can correct it.
  if (!isSuccess) return;
  ShowName(MyPlayerName());  // the server may have changed the spaces
  ResetInput();
}

void EditPlayerPanel::Close() {
  // A name whose check is still open is sent too, and the request decides. After a successful
  // change the input is empty, so nothing more is sent.
  if (!_check.IsRefused()) SendName();
  GamePanel::Close();
}

void EditPlayerPanel::UploadFacebookAvatar() {
  auto* avatars = FindService<UserAvatars>();
  if (avatars == nullptr) return;
  avatars->UploadFacebookAvatar(WhileAlive(
      this, [this](bool isUploading, const std::shared_ptr<Sprite>& picture) { SetAvatar(isUploading, picture); }));
}

void EditPlayerPanel::SetAvatar(bool isUploading, const std::shared_ptr<Sprite>& picture) {
  _avatar->SetImage(picture);
  _uploadingSwitch->SetState(isUploading);
}

}  // namespace Zemlo
