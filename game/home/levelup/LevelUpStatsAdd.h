#pragma once

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/home/levelup/LevelUpPanelConfig.h"

namespace Zemlo {

// Shows how a level-up changed the player's stats.
class LevelUpStatsAdd : public Component {
 public:
  void Setup(const StatChange& attack, const StatChange& crit);

 private:
  friend struct LevelUpStatsAddType;

  Ref<MultiSwitch> _addStatsSwitch;  // 1: old values and differences, 0: new values
  Ref<TextSetter> _attack;
  Ref<TextSetter> _attackAdd;
  Ref<TextSetter> _crit;
  Ref<TextSetter> _critAdd;
};

}  // namespace Zemlo
