#include "engine/ui/layout/LayoutGroup.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/LayoutElement.h"

namespace Engine {

ENUM(ChildAlignment, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter,
     LowerRight);

TYPE(LayoutGroup, Component) {
  Field("padding", &LayoutGroup::_padding);
  Field("align", &LayoutGroup::_alignment);
}

void LayoutGroup::SetPadding(const Border& padding) {
  Set(_padding, padding);
}
void LayoutGroup::SetAlignment(ChildAlignment alignment) {
  Set(_alignment, alignment);
}

void LayoutGroup::MarkDirty() {
  Layout::MarkDirty(Host());
}
void LayoutGroup::OnEnable() {
  MarkDirty();
}
void LayoutGroup::OnDisable() {
  MarkDirty();
}
void LayoutGroup::OnRectChanged() {
  if (Host().Rect().Size() != _arrangedSize) MarkDirty();
}

std::vector<SceneObject*> LayoutGroup::LaidOutChildren() const {
  std::vector<SceneObject*> children;
  for (const auto& child : Host().Children()) {
    if (child->IsActive() && !child->IsDestroyed() && !Layout::IsIgnored(*child)) children.push_back(child.get());
  }
  return children;
}

float LayoutGroup::OwnSize(int axis) const {
  const Vector2 size = Host().Rect().Size();
  return axis == 0 ? size.X : size.Y;
}
float LayoutGroup::PaddingOf(int axis) const {
  return axis == 0 ? _padding.Left + _padding.Right : _padding.Top + _padding.Bottom;
}
float LayoutGroup::AlignmentOn(int axis) const {
  const int place = static_cast<int>(_alignment);
  return static_cast<float>(axis == 0 ? place % 3 : place / 3) / 2;
}
float LayoutGroup::StartOf(int axis, float required) const {
  return PaddingBefore(axis) + (OwnSize(axis) - PaddingOf(axis) - required) * AlignmentOn(axis);
}

void LayoutGroup::Place(SceneObject& child, int axis, float start, float size) const {
  RectTransform& rect = child.Rect();
  Vector2 whole = rect.Size();
  (axis == 0 ? whole.X : whole.Y) = size;
  rect.SetAnchors({0, 1}, {0, 1});
  rect.SetSizeDelta(whole);
  Vector2 position = rect.AnchoredPosition();
  if (axis == 0) {
    position.X = start + size * rect.Pivot().X;
  } else {
    position.Y = -start - size * (1 - rect.Pivot().Y);
  }
  rect.SetAnchoredPosition(position);
}

void LayoutGroup::Move(SceneObject& child, int axis, float start) const {
  const Vector2 size = child.Rect().Size();
  Place(child, axis, start, axis == 0 ? size.X : size.Y);
}

}  // namespace Engine
