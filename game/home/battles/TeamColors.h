#pragma once

#include <vector>

#include "framework/ui/switches/MultiSwitch.h"
#include "game/home/battles/BattleCollectable.h"

namespace Zemlo {

// Colours what belongs to the teams of a battle. Each switch takes the TeamColor of its team. The template wires a
// BattleIdProperty or a GiftIdProperty to OnPropertyChanged; a view without either calls Show.
class TeamColors : public BattleCollectable {
 public:
  void Show(const BattleTeams& teams);

 protected:
  void Setup(const BattlePtr& battle, bool init) override;
  void OnPropertyChanged(Ref<PropertyBase> property) override;

 private:
  friend struct TeamColorsType;

  std::vector<Ref<MultiSwitch>> _left;
  std::vector<Ref<MultiSwitch>> _right;
};

}  // namespace Zemlo
