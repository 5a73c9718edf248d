/*
 * Fills the parts of an avatar that show level, name, country flag and season pass badge. Each
 * Setup recomputes its part in full from the config and the cached player data, so it gives the
 * same result for a new config and for a data event, and initialSetup is not needed. Parts with a
 * switch set it even when they are hidden, which undoes what an earlier player left behind.
 */
#include "game/shell/identity/UserAvatarViews.h"

#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/battle/Battle.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/guilds/GuildWidgets.h"
#include "game/shell/identity/CountryFlags.h"
#include "game/shell/utils/GameSettingsAccess.h"
#include "game/shell/utils/TextSetterExtensions.h"

namespace Zemlo {

TYPE(UserAvatarLevel, UserAvatarCollectable) {
  Field("_showLevelSwitch", &UserAvatarLevel::_showLevelSwitch);
  Field("_level", &UserAvatarLevel::_level);
  Field("_divisionLevelCapReachedSwitch", &UserAvatarLevel::_divisionLevelCapReachedSwitch).Optional();
  Field("_updateAutomatically", &UserAvatarLevel::_updateAutomatically);
}
TYPE(UserAvatarName, UserAvatarCollectable) {
  Field("_name", &UserAvatarName::_name);
}
TYPE(UserAvatarCountryCode, UserAvatarCollectable) {
  Field("_countryFlag", &UserAvatarCountryCode::_countryFlag);
  Field("_showCountryFlagSwitch", &UserAvatarCountryCode::_showCountryFlagSwitch).Optional();
}
TYPE(UserAvatarSeasonPassBadge, UserAvatarCollectable) {
  Field("_switch", &UserAvatarSeasonPassBadge::_switch);
}

void UserAvatarLevel::Setup(const std::optional<UserAvatarConfig>& config, bool /*initialSetup*/) {
  const std::int32_t level = GetLevel();
  // A level of 0 means that the player is not known yet.
  const bool isShown = config && config->ShowLevel() && level > 0;
  SetStateSafe(_showLevelSwitch, isShown);
  if (!isShown) return;
  const bool isLimited = config->CheckDivisionLevelCap() && IsSettingOn(&StaticGameSettings::DivisionLimitsEnabled);
  // A cap of 0 means no limit. The guild is looked up only if both the config and the game setting
  // ask for the limit.
  const std::int32_t cap = isLimited ? DivisionCapOf(FindGuild(GetGuildId()).get()) : 0;
  // With a cap of 20, level 25 is written as 20 and turns the cap switch on; level 20 is written
  // as it is and leaves the switch off. If the text is left to UpdateLevel, the switches are still
  // kept current.
  if (_updateAutomatically) UpdateLevel(cap > 0 ? std::min(cap, level) : level);
  SetStateSafe(_divisionLevelCapReachedSwitch, cap > 0 && level > cap);
}

// Writes the number as given, without the cap, so a caller from outside has to limit it
// beforehand.
void UserAvatarLevel::UpdateLevel(std::int32_t level) {
  if (_level) _level->SetText(std::to_string(level));
}

void UserAvatarName::Setup(const std::optional<UserAvatarConfig>& /*config*/, bool /*initialSetup*/) {
  SafeSetText(_name, PlayerText(GetName()));
}

void UserAvatarCountryCode::Setup(const std::optional<UserAvatarConfig>& config, bool /*initialSetup*/) {
  const bool isShown = config && config->ShowCountryFlag();
  SetStateSafe(_showCountryFlagSwitch, isShown);
  // Also called when the flag is hidden, with no code, so that the image does not keep the flag of
  // an earlier player.
  CountryFlags::Show(_countryFlag, isShown ? GetCountryCode() : "");
}

void UserAvatarSeasonPassBadge::Setup(const std::optional<UserAvatarConfig>& /*config*/, bool /*initialSetup*/) {
  SetStateSafe(_switch, IsSettingOn(&StaticGameSettings::ShowSeasonPassBadgeOnAvatar) && IsPassActive());
}

}  // namespace Zemlo
