/*
 * Fits pages to the canvas width when they are enabled, when they start and when the screen is
 * resized. The base class writes the offsets of its own rect, while the derived one hands the
 * width to its layout element.
 */
#include "framework/ui/lists/scroll/ResizeableRectTransform.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Screen.h"
#include "engine/ui/layout/LayoutElement.h"
#include "framework/core/Services.h"
#include "framework/core/util/FloatExtensions.h"

namespace Halvik {

TYPE(ResizeableRectTransform, Component) {}
TYPE(HorizontalScrolledScreen, ResizeableRectTransform) {}

float ResizeableRectTransform::PageWidth() {
  const RectTransform* canvas = CanvasRootRect();
  return canvas == nullptr ? FALLBACK_WIDTH : canvas->Width();
}

void ResizeableRectTransform::SetLayout() {
  constexpr float nearly = 0.01f;
  RectTransform& rect = Host().Rect();
  const float half = PageWidth() / 2;
  if (!AlmostEquals(rect.AnchorMin().X, 0.5f, nearly) || !AlmostEquals(rect.AnchorMax().X, 0.5f, nearly)) {
    Services::Log()->Warning("Screen with that component have to got x anchor set to the middle", {}, this);
    return;
  }
  // With both x anchors at the middle, the offsets alone define the width: a canvas of 800 gives
  // -400 and 400. The vertical offsets are kept.
  rect.SetOffsets({-half, rect.OffsetMin().Y}, {half, rect.OffsetMax().Y});
}

void ResizeableRectTransform::OnEnable() {
  // SetLayout is virtual, so this pointer also reaches the derived version. OnDisable removes the
  // same pair.
  Screen::Resized().Add(this, &ResizeableRectTransform::SetLayout);
  SetLayout();
}
void ResizeableRectTransform::OnDisable() {
  Screen::Resized().Remove(this, &ResizeableRectTransform::SetLayout);
}

LayoutElement* HorizontalScrolledScreen::LayoutElement() const {
  return Host().GetComponent<Engine::LayoutElement>();
}
void HorizontalScrolledScreen::SetLayout() {
  const float width = PageWidth();
  if (auto* element = LayoutElement()) element->SetPreferredWidth(width);
}

}  // namespace Halvik
