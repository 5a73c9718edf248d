/*
 * Carries the battle number, the damage goal and the next step to the panel that ends a training
 * battle.
 */
#pragma once

#include <cstdint>
#include <functional>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct TutorialBoxMessageCompletedConfig : PanelConfig {
  TutorialBoxMessageCompletedConfig(std::int32_t battleNo, std::function<std::int64_t()> damageToDealProvider,
                                    std::function<void()> onFinish)
      : BattleNo(battleNo), DamageToDealProvider(std::move(damageToDealProvider)), OnFinish(std::move(onFinish)) {}

  std::int32_t BattleNo;
  // Called when the panel is set up; a null provider shows 0.
  std::function<std::int64_t()> DamageToDealProvider;  // the goal in points
  std::function<void()> OnFinish;                      // null opens the home screen
};

}  // namespace Zemlo
