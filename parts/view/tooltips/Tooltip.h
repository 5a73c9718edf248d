#pragma once

#include <string>

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "framework/ui/text/ILocalization.h"
#include "parts/core/items/IItemConfig.h"

namespace Halvik {
class Slots;
class TextSetter;
class VolatilePopup;
}  // namespace Halvik

namespace Parts {

class KeepRectInScreen;

// A small popup that points at something and closes on a tap anywhere else.
class Tooltip : public Component {
 public:
  void Hide();

 protected:
  // Call after setting the content. Copies the alignment of `customAlignmentSource`, if given.
  void ShowAt(Vector2 worldPosition, const SceneObject* customAlignmentSource);
  virtual float ArrowLength(const SceneObject& arrow) const = 0;

  Ref<SceneObject> _customAlignmentTarget;

 private:
  friend struct TooltipType;

  Ref<SceneObject> _arrow;
  Ref<KeepRectInScreen> _keepRectInScreen;
  Ref<VolatilePopup> _volatilePopup;  // defaults to the one on this object
};

class TextTooltip : public Tooltip {
 public:
  void ShowAtPosition(std::string_view nameTag, Vector2 tooltipPosition, const SceneObject* customAlignmentSource,
                      TextArguments args);

 protected:
  float ArrowLength(const SceneObject& arrow) const override;

 private:
  friend struct TextTooltipType;
  Ref<TextSetter> _trophyPlaceText;
};

class ItemsTooltip : public Tooltip {
 public:
  void ShowAtPosition(const ItemConfigs& itemConfigs, Vector2 tooltipPosition,
                      const SceneObject* customAlignmentSource);

 protected:
  float ArrowLength(const SceneObject& arrow) const override;

 private:
  friend struct ItemsTooltipType;
  Ref<Slots> _itemSlots;  // holds GenericItemSlots
};

}  // namespace Parts
