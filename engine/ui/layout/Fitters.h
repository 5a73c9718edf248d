/*
 * Declares two components that size their own object, one from its content and the other from a
 * ratio. Layout runs them before the controllers that arrange the same object's children, first
 * for width, then for height.
 */
#pragma once

#include <optional>

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "engine/ui/layout/ILayoutElement.h"

namespace Engine {

enum class FitMode { Unconstrained, MinSize, PreferredSize };

// Resizes its object to fit its content.
class ContentSizeFitter : public Component, public ILayoutSelfController {
 public:
  FitMode HorizontalFit() const { return _horizontalFit; }
  void SetHorizontalFit(FitMode fit);
  FitMode VerticalFit() const { return _verticalFit; }
  void SetVerticalFit(FitMode fit);

  void SetLayoutHorizontal() override;
  void SetLayoutVertical() override;

 protected:
  void OnEnable() override;
  void OnRectChanged() override;
  void OnFieldsChanged() override;

 private:
  friend struct ContentSizeFitterType;
  // Layout writes _fittedSize at the end of a pass.
  friend class Layout;

  void Fit(int axis, FitMode mode);

  FitMode _horizontalFit = FitMode::Unconstrained;
  FitMode _verticalFit = FitMode::Unconstrained;
  std::optional<Vector2> _fittedSize;  // own size at the last layout pass, unless the parent has to adapt to it
};

// FitInParent gives the largest size inside the parent, EnvelopeParent the smallest that covers
// it.
enum class AspectMode { None, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent };

// Maintains its object's aspect ratio.
class AspectRatioFitter : public Component, public ILayoutSelfController {
 public:
  void SetAspectRatio(float ratio);
  void SetMode(AspectMode mode);

  // Both axes are set in the vertical step, once the width is known.
  void SetLayoutHorizontal() override {}
  void SetLayoutVertical() override;

 protected:
  void OnEnable() override;
  void OnRectChanged() override;
  void OnFieldsChanged() override;

 private:
  friend struct AspectRatioFitterType;

  // Width divided by height. The fitter does nothing unless it is above 0.
  float _aspectRatio = 1;
  AspectMode _mode = AspectMode::FitInParent;
};

}  // namespace Engine
