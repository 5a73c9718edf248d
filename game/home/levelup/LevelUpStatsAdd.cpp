/*
 * Shows attack and crit either as old value plus gain or as the new value alone, depending on a
 * game setting.
 */
#include "game/home/levelup/LevelUpStatsAdd.h"

#include "game/shell/utils/GameSettingsAccess.h"

namespace Zemlo {

TYPE(LevelUpStatsAdd, Component) {
  Field("_addStatsSwitch", &LevelUpStatsAdd::_addStatsSwitch);
  Field("_attack", &LevelUpStatsAdd::_attack);
  Field("_attackAdd", &LevelUpStatsAdd::_attackAdd);
  Field("_crit", &LevelUpStatsAdd::_crit);
  Field("_critAdd", &LevelUpStatsAdd::_critAdd);
}

void LevelUpStatsAdd::Setup(const StatChange& attack, const StatChange& crit) {
  StaticGameSettings* settings = FindStaticGameSettings();
  // Without settings the difference is shown. Attack going from 100 to 120 then reads 100 with a
  // gain of 20; with the setting off it reads 120, and the gain texts are left untouched.
  const bool showsDifference = settings == nullptr || settings->LevelUpStatsAddEnabled.Value();
  _addStatsSwitch->SetState(showsDifference);
  _attack->SetText(showsDifference ? attack.first : attack.second);
  _crit->SetText(showsDifference ? crit.first : crit.second);
  if (!showsDifference) return;
  _attackAdd->SetText(attack.second - attack.first);
  _critAdd->SetText(crit.second - crit.first);
}

}  // namespace Zemlo
