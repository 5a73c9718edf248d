/*
 * Maps the short field names of the data to the members of the two division records, by member
 * pointer.
 */
#include "game/config/season/Divisions.h"

namespace Zemlo {

TYPE(DivisionSetting, Bridge) {
  Member("div_no", &DivisionSetting::DivisionNo);
  Member("max_lvl", &DivisionSetting::Cap);
  Member("i", &DivisionSetting::IconId);
}
TYPE(DivisionBattleReward, Bridge) {
  Member("div_no", &DivisionBattleReward::DivisionNo);
  Member("rewards", &DivisionBattleReward::Reward);
}
}  // namespace Zemlo
