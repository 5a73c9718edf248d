/*
 * Binds a fighter's record to the server's short field names and offers the fighters of a line
 * through their interface.
 */
#include "game/model/battle/BattleLines.h"

#include "game/model/player/OtherPlayer.h"

namespace Zemlo {

TYPE(FighterLog, Bridge) {
  Member("id", &FighterLog::Id);
  Member("nm", &FighterLog::NameData);
  Member("sc", &FighterLog::Score);
  Member("tm", &FighterLog::Team);
  Member("ow", &FighterLog::LineOwner);
  Member("shc", &FighterLog::ShieldsCrushed);
  Member("shc_ts", &FighterLog::ShieldCrushedTimestamp);
  Member("cc", &FighterLog::CountryCode);
  Member("em", &FighterLog::Emoji);
}

std::string FighterLog::Name() const {
  return ShownPlayerName(NameData);
}

std::map<std::int64_t, std::shared_ptr<IFighterLog>> Fighters::GetAllFighters() const {
  std::map<std::int64_t, std::shared_ptr<IFighterLog>> fighters;
  for (const auto& [id, fighter] : Value()) {
    // Null entries are left out, so callers can use each pointer unchecked. The new map shares the
    // records with this object.
    if (fighter) fighters[fighter->GetId()] = fighter;
  }
  return fighters;
}

}  // namespace Zemlo
