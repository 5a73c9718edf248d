#pragma once

#include "engine/scene/Component.h"
#include "framework/ui/layout/CanvasRoot.h"

namespace Engine {
class LayoutElement;
}

namespace Halvik {

// Makes a page as wide as the canvas, so that each page of a pager fills the screen. The page must be anchored at its
// parent's center.
class ResizeableRectTransform : public Component {
 public:
  static constexpr float FALLBACK_WIDTH = 640;

  virtual void SetLayout();

  Canvas* RootCanvas() { return _rootCanvas.Of(Host()); }
  const RectTransform* CanvasRootRect() { return _rootCanvas.RectOf(Host()); }

 protected:
  void OnEnable() override;
  void Start() override { SetLayout(); }
  void OnDisable() override;
  int ExecutionOrder() const override { return 1000; }

  float PageWidth();

 private:
  CanvasRoot _rootCanvas;
};

// The variant for pages in a layout group, which sets the width on the LayoutElement.
class HorizontalScrolledScreen : public ResizeableRectTransform {
 public:
  Engine::LayoutElement* LayoutElement() const;
  void SetLayout() override;
};

}  // namespace Halvik
