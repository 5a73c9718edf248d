#pragma once

#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"

namespace Engine {

// Clips its descendants to its rectangle. A rotated mask clips to its axis-aligned bounds.
class RectMask final : public Component {
 public:
  const Border& Padding() const { return _padding; }
  void SetPadding(const Border& padding);

  // In screen pixels.
  Rect Area() const;

  // Returns false if a mask around the object clips this point, which is in screen pixels.
  static bool Shows(const SceneObject& object, Vector2 screenPoint);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsChanged() override;

 private:
  friend struct RectMaskType;

  Border _padding;
};

}  // namespace Engine
