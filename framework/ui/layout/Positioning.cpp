/*
 * Moves scroll views so that a target is centered or visible, and counts an object's active
 * children. Centering and ScrollIntoView rebuild the content's layout first, since positions
 * measured before a pending rebuild would be outdated. Centering then sets a scroll position that
 * ScrollRectExtensions computes, whereas ScrollIntoView shifts the content by the distance it
 * measured.
 */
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

void Positioning::ScrollToCenterTarget(ScrollView* scrollView, const SceneObject* target) {
  if (scrollView == nullptr) return;
  // A view that scrolls both ways is centered on one axis after the other, each with its own
  // rebuild. The called overload also handles a null target.
  if (scrollView->ScrollsVertically()) ScrollToCenterTarget(scrollView, target, ScrollAxis::Vertical);
  if (scrollView->ScrollsHorizontally()) ScrollToCenterTarget(scrollView, target, ScrollAxis::Horizontal);
}

void Positioning::ScrollToEnd(ScrollView& scrollView) {
  // Equal flags mean that neither or both axes scroll, so there is no single end to go to.
  if (scrollView.ScrollsHorizontally() == scrollView.ScrollsVertically()) return;
  if (scrollView.ScrollsHorizontally()) {
    scrollView.SetHorizontalPosition(0);
  } else {
    scrollView.SetVerticalPosition(0);
  }
}

void Positioning::ScrollIntoView(ScrollView* scrollView, const SceneObject* target) {
  if (scrollView == nullptr || target == nullptr || scrollView->Content() == nullptr) return;
  Layout::ForceRebuild(*scrollView->Content());
  const RectTransform& viewport = scrollView->Viewport().Rect();
  const Rect view = scrollView->ViewBounds();
  const auto corners = target->Rect().WorldCorners();
  // The target's corners are brought into the viewport's local space, where they can be compared
  // with the view.
  const Rect shown = Rect::FromCorners(viewport.ToLocal(corners[0]), viewport.ToLocal(corners[2]));
  const float hiddenBelow = view.Y - shown.Y;
  const float hiddenAbove = shown.Top() - view.Top();
  // The lower edge is tested first, so a target that sticks out at both ends is aligned at the
  // bottom. With a view from 0 to 100 and a target from -30 to 20, hiddenBelow is 30 and the
  // content moves up by 30.
  if (hiddenBelow > 0) {
    scrollView->ShiftContent({0, hiddenBelow});
  } else if (hiddenAbove > 0) {
    scrollView->ShiftContent({0, -hiddenAbove});
  }
}

int TransformExtensions::ChildCountActive(const SceneObject& transform) {
  return static_cast<int>(std::ranges::count_if(
      transform.Children(), [](const auto& child) { return child->IsActive() && !child->IsDestroyed(); }));
}

}  // namespace Halvik
