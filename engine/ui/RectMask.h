#pragma once

#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"

namespace Engine {

// Cuts off what is below its object and outside its rectangle. A turned one cuts along the upright rectangle around it.
class RectMask final : public Component {
 public:
  const Border& Padding() const { return _padding; }
  void SetPadding(const Border& padding);

  // In pixels of the screen.
  Rect Area() const;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsChanged() override;

 private:
  friend struct RectMaskType;

  Border _padding;
};

}  // namespace Engine
