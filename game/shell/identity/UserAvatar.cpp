/*
 * Keeps one avatar on screen in step with its config and with the game's data. Setup stores the
 * config and draws it; later data events go through Refresh, which repeats only the marker and
 * picture updates. The picture comes from the UserAvatars service, which calls back into SetImage
 * and uses _picture to tell whether this view still wants the result. The online marker also runs
 * on a timer of its own, which lasts while the view is enabled and the config asks for it.
 */
#include "game/shell/identity/UserAvatar.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Image.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/battle/Battle.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/contracts/configs/HeroPanelConfig.h"
#include "game/shell/identity/OnlineMarkers.h"
#include "game/shell/identity/UserAvatarViews.h"
#include "game/shell/identity/UserAvatars.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(UserAvatar, Component) {
  Field("_avatar", &UserAvatar::_avatar);
  Field("_onlineSwitch", &UserAvatar::_onlineSwitch).Optional();
  Field("_showOnlineSwitch", &UserAvatar::_showOnlineSwitch).Optional();
  Field("_showHeroPreview", &UserAvatar::_showHeroPreview);
  Field("_configProperty", &UserAvatar::_configProperty);
  Handler("ShowHero", &UserAvatar::ShowHero);
}

void UserAvatar::Setup(const std::optional<UserAvatarConfig>& config) {
  const auto& shown = Config();
  // An equal config only restarts the marker, so repeated calls with the same values neither write
  // the property again nor ask for the picture.
  if (config && shown && config->Id() == shown->Id() && config->ShowLevel() == shown->ShowLevel() &&
      config->ShowOnline() == shown->ShowOnline() && config->ShowCountryFlag() == shown->ShowCountryFlag()) {
    SetupOnlineMarker(config->ShowOnline());
    return;
  }
  StopSequence(_onlineCheck);
  if (config && config->Id() == 0) return;
  // The value is stored first because SetupInternal and what it calls read it back through
  // Config().
  _configProperty->SetValue(config);
  SetupInternal();
}

void UserAvatar::OnEnable() {
  SubscribeAll(this);
  if (Config()) SetupInternal();
}

// Resetting the timestamp also withdraws this view from a pending load, because UserAvatars
// delivers only to views whose _picture still matches the request.
void UserAvatar::OnDisable() {
  UnsubscribeAll(this);
  StopSequence(_onlineCheck);
  _picture.Timestamp = AvatarTimestamp::Unknown;  // asks again when the avatar next appears
}

void UserAvatar::SetupInternal() {
  SetupOnlineMarker(Config() && Config()->ShowOnline());
  UpdateAvatar();
}

void UserAvatar::Refresh() {
  if (!Config()) return;
  UpdateOnlineMarker();
  UpdateAvatar();
}

void UserAvatar::SetupOnlineMarker(bool show) {
  SetStateSafe(_showOnlineSwitch, show);
  // Stopping the earlier sequence first keeps repeated calls from leaving two timers running.
  StopSequence(_onlineCheck);
  if (!show) return;
  UpdateOnlineMarker();
  _onlineCheck = StartSequence(CheckOnlineEverySecond());
}

// The loop has no exit of its own and ends only through StopSequence. It catches players whose
// online delay runs out without an event.
Sequence UserAvatar::CheckOnlineEverySecond() {
  while (true) {
    co_await Seconds(1);
    UpdateOnlineMarker();
  }
}

void UserAvatar::UpdateOnlineMarker() {
  if (!Config() || !Config()->ShowOnline()) return;
  auto* markers = FindService<OnlineMarkers>();
  SetStateSafe(_onlineSwitch, markers != nullptr && markers->IsOnline(Config()->Id()));
}

void UserAvatar::UpdateAvatar() {
  auto* avatars = FindService<UserAvatars>();
  // Without a config the id is 0, for which UserAvatars picks the default picture.
  if (_avatar && avatars != nullptr) avatars->GetAvatar(Config() ? Config()->Id() : 0, *this);
}

void UserAvatar::SetImage(const std::shared_ptr<Sprite>& sprite) {
  // Forgets which picture is shown, even for a null sprite, so the next GetAvatar does not take it
  // for the player's own. A caller that does show the player's own must set _picture after this
  // call.
  _picture.Timestamp = AvatarTimestamp::Unknown;
  if (!_avatar || !sprite) return;
  _avatar->SetSprite(sprite);
  _avatar->SetEnabled(true);
}

void UserAvatar::UpdateLevel(std::int32_t level) {
  if (auto* view = Host().GetComponentInChildren<UserAvatarLevel>(true)) view->UpdateLevel(level);
}

void UserAvatar::ShowHero() {
  // Players with ids of 0 or less have no preview to open.
  if (!_showHeroPreview || !Config() || Config()->Id() <= 0) return;
  PanelsManager::Show(PanelType::HeroPreview, std::make_shared<HeroPanelConfig>(Config()->Id()));
}

}  // namespace Zemlo
