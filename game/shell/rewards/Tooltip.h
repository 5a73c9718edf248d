#pragma once

#include "framework/ui/switches/MultiSwitch.h"
#include "parts/core/items/IItemConfig.h"

namespace Halvik {
class Slots;
}

namespace Zemlo {

// A tooltip that belongs to a control. The control shows it, and the next press elsewhere hides it. For a tooltip that
// opens anywhere, see TooltipsManager.
class Tooltip : public Component {
 public:
  void Show();
  void Hide();

 protected:
  void OnEnable() override { Hide(); }
  void LateUpdate() override;

 private:
  friend struct TooltipType;

  Ref<SceneObject> _buttonArea;
  Ref<MultiSwitch> _tooltipSwitch;  // 1: shown

  bool _opened = false;
  bool _wasTouch = false;  // the current press has been checked
};

// Lists rewards.
class SimpleRewardsTooltip : public Tooltip {
 public:
  void Setup(const ItemConfigs& rewards);

 private:
  friend struct SimpleRewardsTooltipType;
  Ref<Slots> _rewards;
};

}  // namespace Zemlo
