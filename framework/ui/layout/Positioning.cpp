#include "framework/ui/layout/Positioning.h"

#include <algorithm>

#include "engine/controls/ScrollView.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Layout.h"
#include "framework/core/engine/ScrollRectExtensions.h"

namespace Halvik {

void Positioning::ScrollToCenterTarget(ScrollView* scrollView, const SceneObject* target, ScrollAxis axis) {
  if (scrollView == nullptr || target == nullptr || scrollView->Content() == nullptr) return;
  Layout::ForceRebuild(*scrollView->Content());
  if (axis == ScrollAxis::Horizontal) {
    scrollView->SetHorizontalPosition(ScrollRectExtensions::GetHorizontalCenter(*scrollView, *target));
  } else {
    scrollView->SetVerticalPosition(ScrollRectExtensions::GetVerticalCenter(*scrollView, *target));
  }
}

int TransformExtensions::ChildCountActive(const SceneObject& transform) {
  return static_cast<int>(std::ranges::count_if(
      transform.Children(), [](const auto& child) { return child->IsActive() && !child->IsDestroyed(); }));
}

}  // namespace Halvik
