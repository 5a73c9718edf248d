#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class LayoutElement;
}

namespace Halvik {

// Makes a page exactly as wide as the canvas, so that each page of a pager fills the screen. The page hangs on the
// middle of its parent.
class ResizeableRectTransform : public Component {
 public:
  static constexpr float FALLBACK_WIDTH = 640;

  virtual void SetLayout();

 protected:
  void OnEnable() override;
  void OnDisable() override;
  int ExecutionOrder() const override { return 1000; }

  float PageWidth() const;
};

// The same for pages that a layout group places: it asks for the width.
class HorizontalScrolledScreen : public ResizeableRectTransform {
 public:
  Engine::LayoutElement* LayoutElement() const;
  void SetLayout() override;
};

}  // namespace Halvik
