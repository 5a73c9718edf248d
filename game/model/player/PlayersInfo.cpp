/*
 * Binds a public profile to its wire keys, which match the logged-in player's for the members they
 * share. The profile's id is not among them, as it arrives through SetKey.
 */
#include "game/model/player/PlayersInfo.h"

namespace Zemlo {

TYPE(PlayerInfo, Bridge) {
  Member("guild", &PlayerInfo::GuildId);
  Member("name", &PlayerInfo::NameData);
  Member("en", &PlayerInfo::Energy);
  Member("sh", &PlayerInfo::Shields);
  Member("xp", &PlayerInfo::Xp);
  Member("xp0", &PlayerInfo::XpForCurrentLevel);
  Member("xp1", &PlayerInfo::XpForNextLevel);
  Member("xpsafe", &PlayerInfo::XpSaveTimestamp);
  Member("lvl", &PlayerInfo::Level);
  Member("gems", &PlayerInfo::Gems);
  Member("inf", &PlayerInfo::InfoMessage);
  // Receives only the record's own time. The update hooks of PlayerInfo then merge it into the
  // time that LastTimestamp() reports.
  Member("lts", &PlayerInfo::_lastTimestampData);
  Member("sb", &PlayerInfo::ShieldsBroken);
  Member("av", &PlayerInfo::AvatarTimestamp);
  Member("cc", &PlayerInfo::CountryCode);
  Member("spass", &PlayerInfo::SeasonPassData);
}

}  // namespace Zemlo
