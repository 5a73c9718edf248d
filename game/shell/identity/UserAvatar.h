#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/identity/PlayerUpdatesListener.h"

namespace Engine {
class Image;
class Sprite;
}  // namespace Engine

namespace Halvik {
class MultiSwitch;
}

namespace Zemlo {

// Identifies one picture of a player. The server changes the timestamp with each upload; 0 means that there is none.
struct AvatarTimestamp {
  static constexpr std::int64_t Unknown = -1;

  std::int64_t PlayerId = 0;
  std::int64_t Timestamp = Unknown;

  bool operator==(const AvatarTimestamp&) const = default;
};

// A player's avatar: the picture, an online marker, and child views (UserAvatarCollectable) for the rest. The templates
// in content/templates/identity are ready to use:
//
//   _avatar->Setup(UserAvatarConfig(playerId, /*showLevel=*/true, /*showOnline=*/false));
class UserAvatar : public Component, public PlayerUpdatesListener {
 public:
  // Without a config, the default picture is shown. A config with the id 0 is ignored.
  void Setup(const std::optional<UserAvatarConfig>& config);
  const std::optional<UserAvatarConfig>& Config() const { return _configProperty->Value(); }

  // Shows a picture until the next update of the player's own. Null is ignored.
  void SetImage(const std::shared_ptr<Sprite>& sprite);
  // Writes the level without changing the player's data, for animations.
  void UpdateLevel(std::int32_t level);
  // Opens the player's profile.
  void ShowHero();

  void OnEvent(Guilds&) override { Refresh(); }
  void OnEvent(PlayersInfo&) override { Refresh(); }
  void OnEvent(Player&) override { Refresh(); }
  void OnEvent(BattleLog&) override { Refresh(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend class UserAvatars;
  friend struct UserAvatarType;

  void SetupInternal();
  void Refresh();
  void SetupOnlineMarker(bool show);
  Sequence CheckOnlineEverySecond();
  void UpdateOnlineMarker();
  void UpdateAvatar();

  Ref<Image> _avatar;
  Ref<MultiSwitch> _onlineSwitch;      // 0: offline, 1: online
  Ref<MultiSwitch> _showOnlineSwitch;  // 0: no marker, 1: marker
  bool _showHeroPreview = true;        // a tap opens the player's profile
  Ref<UserAvatarConfigProperty> _configProperty;

  SequenceHandle _onlineCheck;
  AvatarTimestamp _picture;  // the one that is shown or loading; maintained by UserAvatars
};

}  // namespace Zemlo
