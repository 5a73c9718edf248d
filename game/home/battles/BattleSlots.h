#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "framework/ui/lists/slots/SlotsWithDifferentTemplates.h"
#include "game/flow/EventData.h"
#include "game/model/battle/Battle.h"

namespace Zemlo {

// Decides whether a list of battles may be shown.
class BattleSlotsRequirement : public Component {
 public:
  virtual bool IsMet(const std::vector<std::shared_ptr<Battle>>& battles) const = 0;
};

// The battles of the home screen. The module of a battle's type provides and fills its slot.
class BattleSlots : public SlotsWithDifferentTemplates {
 public:
  void Setup(const std::vector<std::shared_ptr<Battle>>& battles);

  // Count only season battles.
  int Count() const;
  std::optional<FirstSpawnedBattleData> FirstBattle() const;

 private:
  friend struct BattleSlotsType;

  Ref<MultiSwitch> _switch;
  std::vector<Ref<BattleSlotsRequirement>> _requirements;
  bool _hasMainBattle = false;  // the first season battle is shown large
};

// The rewards of finished battles that the player has not claimed yet.
class BattleRewardsSlots : public SlotsWithDifferentTemplates {
 public:
  void Setup();
};

}  // namespace Zemlo
