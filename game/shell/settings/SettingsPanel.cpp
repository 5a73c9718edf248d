/*
 * Connects the sound controls to the audio service and shows who is logged in. A change from a
 * toggle or a slider goes to SetMusic or SetSounds, which store it in IAudioManager and then call
 * ShowSound to bring the controls back in line. The panel keeps no sound state of its own, so the
 * service decides what the controls display. ShowPlayer fills in the identity part whenever the
 * panel is enabled.
 */
#include <cmath>

#include "engine/controls/Slider.h"
#include "engine/controls/Toggle.h"
#include "framework/audio/IAudioManager.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/player/Player.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/platform/Support.h"

namespace Zemlo {

class SettingsPanel : public GamePanel {
 public:
  void MusicValueChanged() { SetMusic(_musicToggle->IsOn()); }
  // A slider may rest between its ends, so the value is rounded: 0.4 means off and 0.6 means on.
  void MusicSliderValueChanged(float value) { SetMusic(std::lrint(value) == 1); }
  void SoundValueChanged() { SetSounds(_soundToggle->IsOn()); }
  void SoundSliderValueChanged(float value) { SetSounds(std::lrint(value) == 1); }
  void SendSupportMail() { Support::Contact(); }

 protected:
  void OnEnable() override {
    ShowSound();
    ShowPlayer();
  }

 private:
  friend struct SettingsPanelType;

  void SetMusic(bool isOn);
  void SetSounds(bool isOn);
  void ShowSound();
  void ShowPlayer();

  Ref<Toggle> _musicToggle;
  Ref<Toggle> _soundToggle;
  Ref<Slider> _musicSlider;
  Ref<Slider> _soundSlider;
  Ref<UserAvatar> _avatar;
  Ref<TextSetter> _userName;
  Ref<TextSetter> _userId;
  Ref<TextSetter> _userStoreToken;
  bool _singleSoundAndMusicToggle = false;  // one switch for both
};

TYPE(SettingsPanel, GamePanel) {
  Field("_musicToggle", &SettingsPanel::_musicToggle);
  Field("_soundToggle", &SettingsPanel::_soundToggle);
  Field("_musicSlider", &SettingsPanel::_musicSlider).Optional();
  Field("_soundSlider", &SettingsPanel::_soundSlider).Optional();
  Field("_avatar", &SettingsPanel::_avatar);
  Field("_userName", &SettingsPanel::_userName);
  Field("_userId", &SettingsPanel::_userId);
  Field("_userStoreToken", &SettingsPanel::_userStoreToken);
  Field("_singleSoundAndMusicToggle", &SettingsPanel::_singleSoundAndMusicToggle);
  Handler("MusicValueChanged", &SettingsPanel::MusicValueChanged);
  Handler("MusicSliderValueChanged", &SettingsPanel::MusicSliderValueChanged);
  Handler("SoundValueChanged", &SettingsPanel::SoundValueChanged);
  Handler("SoundSliderValueChanged", &SettingsPanel::SoundSliderValueChanged);
  Handler("SendSupportMail", &SettingsPanel::SendSupportMail);
}

void SettingsPanel::SetMusic(bool isOn) {
  auto* audio = FindService<IAudioManager>();
  if (audio == nullptr) return;
  audio->SetMusicEnabled(isOn);
  // With one switch for both, the other channel must follow before ShowSound runs. ShowSound lets
  // the effects setting win, so without this line it would undo the change to the music.
  if (_singleSoundAndMusicToggle) audio->SetSoundsEffectsEnabled(isOn);
  ShowSound();
}

void SettingsPanel::SetSounds(bool isOn) {
  auto* audio = FindService<IAudioManager>();
  if (audio == nullptr) return;
  audio->SetSoundsEffectsEnabled(isOn);
  if (_singleSoundAndMusicToggle) audio->SetMusicEnabled(isOn);
  ShowSound();
}

void SettingsPanel::ShowSound() {
  auto* audio = FindService<IAudioManager>();
  const bool hasSounds = audio != nullptr && audio->SoundsEffectsEnabled();
  // The two settings may differ from the start, for example music on and effects off. One switch
  // cannot show that, so the music takes the value of the effects, here off.
  if (_singleSoundAndMusicToggle && audio != nullptr && audio->MusicEnabled() != hasSounds) {
    audio->SetMusicEnabled(hasSounds);
  }
  // Read only now, because the lines above may have changed it. Without an audio service both
  // controls show off.
  const bool hasMusic = audio != nullptr && audio->MusicEnabled();
  // The controls are set silently because their change handlers lead to SetMusic and SetSounds,
  // which call this method again.
  _musicToggle->SetOnSilently(hasMusic);
  _soundToggle->SetOnSilently(hasSounds);
  if (_musicSlider) _musicSlider->SetValueSilently(hasMusic ? 1 : 0);
  if (_soundSlider) _soundSlider->SetValueSilently(hasSounds ? 1 : 0);
}

void SettingsPanel::ShowPlayer() {
  const Player* player = Live().Player.get();
  // Without a player the id is 0 and the name is empty, so the panel can also be opened before the
  // player's data is there.
  const std::int64_t id = player == nullptr ? 0 : player->GetId();
  _avatar->Setup(UserAvatarConfig(id, /*showLevel=*/false, /*showOnline=*/false, /*showCountryFlag=*/false));
  _userName->SetText(player == nullptr ? "" : PlayerText(player->Name));
  _userId->SetText(id);
  const std::string token = player == nullptr ? "" : player->StoreToken.Value();
  // An empty token leaves the old text in place, but the object is then hidden by the next line,
  // so the text cannot be seen.
  if (!token.empty()) _userStoreToken->SetText(token);
  ChangeActive(&_userStoreToken->Host(), !token.empty());
}

}  // namespace Zemlo
