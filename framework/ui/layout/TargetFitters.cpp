/*
 * Sizes one object from the layout needs of another and keeps the two in step.
 * ContentSizeFitterWithTarget reads its target's needs in each layout step, passes them through
 * the virtual Limited and sets its own width or height. The notifier sits on the measured object
 * and, after its own fitting, runs the same step on the dependent fitter, at most once per frame
 * and axis. LayoutUtils is independent of them and forces the layout groups of a hierarchy to
 * rebuild.
 */
#include "framework/ui/layout/TargetFitters.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/LayoutGroup.h"

namespace Halvik {

TYPE(ContentSizeFitterWithTarget, Component) {
  Field("_horizontalFit", &ContentSizeFitterWithTarget::_horizontalFit);
  Field("m_VerticalFit", &ContentSizeFitterWithTarget::_verticalFit);
  Field("_target", &ContentSizeFitterWithTarget::_target);
}
TYPE(MinMaxContentSizeFitterWithTarget, ContentSizeFitterWithTarget) {
  Field("_sizeMin", &MinMaxContentSizeFitterWithTarget::_sizeMin);
  Field("_sizeMax", &MinMaxContentSizeFitterWithTarget::_sizeMax);
}
TYPE(ContentSizeFitterWithTargetNotifier, ContentSizeFitter) {
  // This reference points the other way: to the fitter that depends on this object, not to the
  // object being measured.
  Field("_target", &ContentSizeFitterWithTargetNotifier::_target);
}

void ContentSizeFitterWithTarget::SetHorizontalFit(FitMode fit) {
  // The exchange yields the old mode, so setting the same mode again requests no layout pass.
  if (std::exchange(_horizontalFit, fit) != fit) MarkDirty();
}
void ContentSizeFitterWithTarget::SetVerticalFit(FitMode fit) {
  if (std::exchange(_verticalFit, fit) != fit) MarkDirty();
}
void ContentSizeFitterWithTarget::MarkDirty() {
  Layout::MarkDirty(Host());
}

void ContentSizeFitterWithTarget::Fit(int axis, FitMode mode) {
  if (mode == FitMode::Unconstrained || !_target) return;
  const LayoutNeeds needs = Layout::NeedsOf(*_target, axis);
  const float size = Limited(mode == FitMode::MinSize ? needs.Min : needs.Preferred, axis, mode);
  RectTransform& rect = Host().Rect();
  axis == 0 ? rect.SetWidth(size) : rect.SetHeight(size);
}

float MinMaxContentSizeFitterWithTarget::Limited(float size, int axis, FitMode mode) const {
  // Limits apply to the preferred size only; a minimum size passes through unchanged.
  if (mode != FitMode::PreferredSize) return size;
  const float low = axis == 0 ? _sizeMin.X : _sizeMin.Y;
  const float high = axis == 0 ? _sizeMax.X : _sizeMax.Y;
  // The maximum is applied last and wins if the limits cross: a size of 50 with limits 100 and 80
  // becomes 80.
  return std::min(std::max(size, low), high);
}

bool ContentSizeFitterWithTargetNotifier::MarkFrame(int& frame) const {
  // The first call in frame 7 swaps 7 in for an older number and returns true; a second one finds
  // 7 and returns false, so repeated layout steps do not run the dependent fitter again. Without a
  // target, nothing is recorded.
  return _target && std::exchange(frame, Time::FrameCount()) != Time::FrameCount();
}
void ContentSizeFitterWithTargetNotifier::SetLayoutHorizontal() {
  // The own fitting must come first, because the dependent fitter measures its target right
  // afterwards.
  ContentSizeFitter::SetLayoutHorizontal();
  if (MarkFrame(_horizontalFrame)) _target->SetLayoutHorizontal();
}
void ContentSizeFitterWithTargetNotifier::SetLayoutVertical() {
  ContentSizeFitter::SetLayoutVertical();
  if (MarkFrame(_verticalFrame)) _target->SetLayoutVertical();
}

void LayoutUtils::RefreshLayoutGroupsImmediateAndRecursive(SceneObject& root) {
  for (const LayoutGroup* group : root.GetComponentsInChildren<LayoutGroup>(true)) Layout::ForceRebuild(group->Host());
  // Rebuild the root again now that its descendants are sized.
  if (root.GetComponent<LayoutGroup>() != nullptr) Layout::ForceRebuild(root);
}

}  // namespace Halvik
