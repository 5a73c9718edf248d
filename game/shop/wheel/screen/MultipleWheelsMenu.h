#pragma once

#include <cstdint>
#include <functional>

#include "engine/scene/Component.h"
#include "framework/ui/switches/MultiSwitchProperty.h"

namespace Halvik {
class Slots;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

struct WheelData;
class WheelScreen;

// A tab for one of several open wheels.
class WheelMenuTab : public Component {
 public:
  void Setup(const WheelData& data, bool isSelected, std::function<void()> onSelected);
  void Open();

 private:
  friend struct WheelMenuTabType;

  Ref<TextSetter> _title;
  BoolMultiSwitchProperty _isSelected;

  std::function<void()> _onSelected;
};

// Chooses the wheel on the screen.
class MultipleWheelsMenu : public Component {
 public:
  // Selects the wheel, or the first one if it is not open.
  void ForceWheel(std::int64_t id);
  void RefreshData();

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct MultipleWheelsMenuType;

  void Select(std::int64_t id);

  BoolMultiSwitchProperty _showSwitches;  // while several wheels are open
  Ref<WheelScreen> _screen;
  Ref<Slots> _tabSlots;

  std::int64_t _selectedWheelId = 0;
};

}  // namespace Zemlo
