#pragma once

#include <string>

#include "engine/math/Vector2.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Engine {
class Label;
}

namespace Zemlo {

// A text that a control shows next to itself until it is hidden. For a tooltip that closes by itself, see
// TooltipsManager.
class TextTooltip : public Component {
 public:
  void Show(std::string_view nameTag, Vector2 position);
  void Hide();

 private:
  friend struct TextTooltipType;
  void ShowAtPointer(const std::string& nameTag);

  Ref<MultiSwitch> _activeSwitch;
  Ref<SceneObject> _tooltipObject;
  Ref<Label> _trophyPlaceText;
  Vector2 _positionOffset{0, 100};
};

}  // namespace Zemlo
