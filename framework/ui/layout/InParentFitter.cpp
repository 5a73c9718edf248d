/*
 * Shrinks its object through the scale until its size fits the parent on both axes, and restores
 * _baseScale when switched off. Each layout step first runs the size fitter on the same object,
 * then computes the scale from the two sizes.
 */
#include "framework/ui/layout/InParentFitter.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Fitters.h"
#include "engine/ui/layout/Layout.h"

namespace Halvik {

TYPE(InParentFitter, Component) {
  Field("_baseScale", &InParentFitter::_baseScale);
}

void InParentFitter::Fit(void (ILayoutController::*step)()) {
  // Update this object's size first.
  auto* fitter = Host().GetComponent<ContentSizeFitter>();
  if (fitter != nullptr && fitter->IsRunning()) (fitter->*step)();
  const SceneObject* parent = Host().Parent();
  if (parent == nullptr) return;
  const Vector2 own = Host().Rect().Size();
  const Vector2 room = parent->Rect().Size();
  // An empty size would mean a division by zero or a scale of 0, so the previous scale stays.
  if (own.X <= 0 || own.Y <= 0 || room.X <= 0 || room.Y <= 0) return;
  // One factor serves both axes: 200 x 50 in a parent of 100 x 100 gets min(1, 0.5, 2) = 0.5 at a
  // base scale of 1.
  Host().Rect().SetScale(std::min({_baseScale, room.X / own.X, room.Y / own.Y}));
}

void InParentFitter::OnEnable() {
  Layout::MarkDirty(Host());
}
void InParentFitter::OnRectChanged() {
  Layout::MarkDirty(Host());
}
void InParentFitter::OnDisable() {
  Host().Rect().SetScale(_baseScale);
  Layout::MarkDirty(Host());
}

}  // namespace Halvik
