#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/layout/ILayoutElement.h"

namespace Halvik {

// Scales its object down when its parent is too small for it.
class InParentFitter : public Component, public ILayoutSelfController {
 public:
  void SetLayoutHorizontal() override { Fit(&ILayoutController::SetLayoutHorizontal); }
  void SetLayoutVertical() override { Fit(&ILayoutController::SetLayoutVertical); }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnRectChanged() override;

 private:
  friend struct InParentFitterType;
  void Fit(void (ILayoutController::*step)());

  float _baseScale = 1;  // the scale when it fits
};

}  // namespace Halvik
