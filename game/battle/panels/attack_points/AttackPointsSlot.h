#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/season/StaticSeasonPass.h"
#include "game/shell/items/ItemSpawner.h"
#include "parts/core/gifts/Gift.h"

namespace Zemlo {

// Attack points that a tap puts into the battle.
class AttackPointsSlot : public Component {
 public:
  void Setup(std::int64_t battleId, const std::shared_ptr<Gift>& gift);
  void Setup(std::int64_t battleId, const std::shared_ptr<SeasonPassTier>& tier, bool premium);

  // The points of a tier's reward; 0 if it has none.
  static std::int64_t PointsOf(const SeasonPassTier& tier, bool premium);

 private:
  friend struct AttackPointsSlotType;

  void Show(std::int64_t points, bool isSeasonPass, bool isLocked);
  void OnClickUse();

  Ref<ItemSpawner> _reward;
  Ref<MultiSwitch> _seasonPassRewardSwitch;
  Ref<MultiSwitch> _isLocked;  // needs the premium pass

  std::int64_t _battleId = 0;
  std::function<void()> _onUse;
};

}  // namespace Zemlo
