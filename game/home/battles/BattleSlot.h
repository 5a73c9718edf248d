#pragma once

#include <memory>

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/shell/binding/BattleProperties.h"

namespace Zemlo {

// The home screen's slot of a season battle. Its child views read the battle from the BattleIdProperty.
class BattleSlot : public Component, public IHomeBattleSlot {
 public:
  void Setup(const std::shared_ptr<Battle>& battle) override;
  virtual void UpdateBattleState();
  // The main battle of the screen has a large slot.
  void SetMain(bool isMain) { SetStateSafe(_mainSwitch, isMain); }

 protected:
  const std::shared_ptr<Battle>& CurrentBattle() const { return _battle; }
  std::int32_t FindBattleState() const;

  Ref<TextSetter> _skirmishNumber;

 private:
  friend struct BattleSlotType;

  virtual void EnterBattle();

  Ref<MultiSwitch> _battleStateSwitch;  // takes a BattleState
  Ref<MultiSwitch> _mainSwitch;
  Ref<TextSetter> _battleIdLabel;
  Ref<TextSetter> _skirmishTime;
  Ref<BattleIdProperty> _battleId;

  std::shared_ptr<Battle> _battle;
};

}  // namespace Zemlo
