/*
 * Two components that resize their own object. ContentSizeFitter takes the size from what the
 * object's layout elements report and leaves the timing to Layout by marking the object dirty.
 * AspectRatioFitter computes the size from a ratio and applies it at once, outside a layout pass
 * too. Its own resize can call it again through OnRectChanged, which ends when the size is within
 * tolerance.
 */
#include "engine/ui/layout/Fitters.h"

#include <cmath>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {

ENUM(FitMode, Unconstrained, MinSize, PreferredSize);
ENUM(AspectMode, None, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent);

TYPE(ContentSizeFitter, Component) {
  Field("horizontal", &ContentSizeFitter::_horizontalFit);
  Field("vertical", &ContentSizeFitter::_verticalFit);
}

void ContentSizeFitter::SetHorizontalFit(FitMode fit) {
  if (_horizontalFit == fit) return;
  _horizontalFit = fit;
  OnFieldsChanged();
}
void ContentSizeFitter::SetVerticalFit(FitMode fit) {
  if (_verticalFit == fit) return;
  _verticalFit = fit;
  OnFieldsChanged();
}

void ContentSizeFitter::SetLayoutHorizontal() {
  Fit(0, _horizontalFit);
}
// Runs after the elements have calculated their heights for the width set in the horizontal step.
void ContentSizeFitter::SetLayoutVertical() {
  Fit(1, _verticalFit);
}

void ContentSizeFitter::Fit(int axis, FitMode mode) {
  if (mode == FitMode::Unconstrained) return;
  const LayoutNeeds needs = Layout::NeedsOf(Host(), axis);
  const float size = mode == FitMode::MinSize ? needs.Min : needs.Preferred;
  axis == 0 ? Host().Rect().SetWidth(size) : Host().Rect().SetHeight(size);
}

void ContentSizeFitter::OnEnable() {
  Layout::MarkDirty(Host());
}
void ContentSizeFitter::OnRectChanged() {
  // Layout records _fittedSize after a pass, so the fitter's own resize marks nothing. An empty
  // value differs from every size and does mark the object, which lets an arranging parent adapt.
  if (Host().Rect().Size() != _fittedSize) Layout::MarkDirty(Host());  // wrapped text height depends on the width
}
void ContentSizeFitter::OnFieldsChanged() {
  Layout::MarkDirty(Host());
}

// --- AspectRatioFitter

TYPE(AspectRatioFitter, Component) {
  Field("ratio", &AspectRatioFitter::_aspectRatio);
  Field("mode", &AspectRatioFitter::_mode);
}

namespace {

// A size that is relative to stretched anchors does not read back exactly. Correcting the rounding error would resize
// the object again and again.
void ResizeIfDifferent(RectTransform& rect, Vector2 size) {
  constexpr float Tolerance = 0.01f;
  const Vector2 error = size - rect.Size();
  if (std::abs(error.X) > Tolerance || std::abs(error.Y) > Tolerance) rect.SetSize(size);
}

}  // namespace

void AspectRatioFitter::SetAspectRatio(float ratio) {
  _aspectRatio = ratio;
  SetLayoutVertical();
}
void AspectRatioFitter::SetMode(AspectMode mode) {
  _mode = mode;
  SetLayoutVertical();
}

void AspectRatioFitter::SetLayoutVertical() {
  RectTransform& rect = Host().Rect();
  // Written this way, the test rejects NaN as well as zero and negative ratios.
  if (!(_aspectRatio > 0) || _mode == AspectMode::None) return;
  if (_mode == AspectMode::WidthControlsHeight) {
    ResizeIfDifferent(rect, {rect.Width(), rect.Width() / _aspectRatio});
    return;
  }
  if (_mode == AspectMode::HeightControlsWidth) {
    ResizeIfDifferent(rect, {rect.Height() * _aspectRatio, rect.Height()});
    return;
  }
  if (Host().Parent() == nullptr) return;

  // Stretch the anchors so that OnRectChanged fires when the parent is resized.
  const Vector2 around = Host().Parent()->Rect().Size();
  // For a ratio of 2 in a parent of 300 by 100, fitting gives 200 by 100 and enveloping 300 by
  // 150. In a parent of 100 by 100 they give 100 by 50 and 200 by 100.
  const bool isLimitedByHeight = (around.X > around.Y * _aspectRatio) == (_mode == AspectMode::FitInParent);
  rect.SetAnchors({0, 0}, {1, 1});
  rect.SetAnchoredPosition({0, 0});
  ResizeIfDifferent(rect, isLimitedByHeight ? Vector2{around.Y * _aspectRatio, around.Y}
                                            : Vector2{around.X, around.X / _aspectRatio});
}

void AspectRatioFitter::OnEnable() {
  SetLayoutVertical();
}
void AspectRatioFitter::OnRectChanged() {
  SetLayoutVertical();
}
void AspectRatioFitter::OnFieldsChanged() {
  SetLayoutVertical();
}

}  // namespace Engine
