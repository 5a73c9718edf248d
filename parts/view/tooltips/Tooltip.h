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

// A small popup that points at something. It goes when the player taps anywhere else.
class Tooltip : public Component {
 public:
  void Hide();

 protected:
  // Once it is filled. It hangs on its place as the alignment source, if there is one, hangs on its own.
  void ShowAt(Vector2 worldPosition, const SceneObject* customAlignmentSource);
  virtual float ArrowLength(const SceneObject& arrow) const = 0;

  Ref<SceneObject> _customAlignmentTarget;

 private:
  friend struct TooltipType;

  Ref<SceneObject> _arrow;
  Ref<KeepRectInScreen> _keepRectInScreen;
  Ref<VolatilePopup> _volatilePopup;  // none: that of its own object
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
  Ref<Slots> _itemSlots;  // of GenericItemSlots
};

}  // namespace Parts
