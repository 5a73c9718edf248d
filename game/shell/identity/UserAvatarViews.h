#pragma once

#include "game/shell/identity/UserAvatarCollectable.h"

namespace Engine {
class Image;
class Label;
}  // namespace Engine

namespace Halvik {
class MultiSwitch;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

// The player's level, which may be limited to the cap of the guild's division. Hidden while it is unknown.
class UserAvatarLevel : public UserAvatarCollectable {
 public:
  void UpdateLevel(std::int32_t level);

 protected:
  void Setup(const std::optional<UserAvatarConfig>& config, bool initialSetup) override;

 private:
  friend struct UserAvatarLevelType;

  Ref<MultiSwitch> _showLevelSwitch;
  Ref<Label> _level;
  Ref<MultiSwitch> _divisionLevelCapReachedSwitch;
  bool _updateAutomatically = true;  // if false, the level is left to UpdateLevel
};

class UserAvatarName : public UserAvatarCollectable {
 protected:
  void Setup(const std::optional<UserAvatarConfig>& config, bool initialSetup) override;

 private:
  friend struct UserAvatarNameType;

  Ref<TextSetter> _name;
};

class UserAvatarCountryCode : public UserAvatarCollectable {
 protected:
  void Setup(const std::optional<UserAvatarConfig>& config, bool initialSetup) override;

 private:
  friend struct UserAvatarCountryCodeType;

  Ref<Image> _countryFlag;
  Ref<MultiSwitch> _showCountryFlagSwitch;
};

// Marks players with an active season pass, if the server's settings allow it.
class UserAvatarSeasonPassBadge : public UserAvatarCollectable {
 protected:
  void Setup(const std::optional<UserAvatarConfig>& config, bool initialSetup) override;

 private:
  friend struct UserAvatarSeasonPassBadgeType;

  Ref<MultiSwitch> _switch;
};

}  // namespace Zemlo
