#pragma once

#include <cstdint>

#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/league/Season.h"
#include "game/model/player/Player.h"
#include "parts/core/gifts/Gifts.h"

namespace Halvik {
class ScrolledSlots;
}

namespace Zemlo {

// Lists the attack points that the player can add to their line: gifts and rewards of the season pass.
class AttackPointsTooltip : public RefreshedOn<Component, Gifts, Player, Season> {
 public:
  void Setup(std::int64_t battleId, std::int32_t lineIndex);
  void Refresh() override;

 private:
  friend struct AttackPointsTooltipType;

  bool Visible() const { return _attackPointsContentSwitch->State() > 0; }
  void SetVisible(bool isVisible) { _attackPointsContentSwitch->SetState(isVisible); }
  bool CanUse() const;
  void UseAttackPoints();

  Ref<MultiSwitch> _buttonSwitch;
  Ref<MultiSwitch> _attackPointsContentSwitch;
  Ref<ScrolledSlots> _gifts;
  Ref<ScrolledSlots> _seasonPass;

  std::int64_t _battleId = 0;
  std::int32_t _lineIndex = 0;
};

}  // namespace Zemlo
