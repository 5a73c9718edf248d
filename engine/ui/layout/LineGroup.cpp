#include "engine/ui/layout/LineGroup.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {

TYPE(LineGroup, LayoutGroup) {
  Field("spacing", &LineGroup::_spacing);
  Field("controlWidth", &LineGroup::_controlsWidth);
  Field("controlHeight", &LineGroup::_controlsHeight);
  Field("expandWidth", &LineGroup::_expandsWidth);
  Field("expandHeight", &LineGroup::_expandsHeight);
  Field("reverse", &LineGroup::_isReversed);
  Field("skipEmpty", &LineGroup::_skipsEmpty);
}
TYPE(HorizontalGroup, LineGroup) {}
TYPE(VerticalGroup, LineGroup) {}

void LineGroup::SetControlsSize(bool width, bool height) {
  Set(_controlsWidth, width);
  Set(_controlsHeight, height);
}
void LineGroup::SetExpands(bool width, bool height) {
  Set(_expandsWidth, width);
  Set(_expandsHeight, height);
}

LayoutNeeds LineGroup::NeedsOf(const SceneObject& child, int axis) const {
  LayoutNeeds needs;
  if (Controls(axis)) {
    needs = Layout::NeedsOf(child, axis);
  } else {
    const Vector2 size = child.Rect().Size();
    needs.Min = needs.Preferred = axis == 0 ? size.X : size.Y;
  }
  if (Expands(axis)) needs.Flexible = std::max(needs.Flexible, 1.f);
  return needs;
}

std::vector<LineGroup::MeasuredChild> LineGroup::Measure(int axis) const {
  std::vector<MeasuredChild> children;
  children.reserve(Host().Children().size());
  for (SceneObject* child : LaidOutChildren()) {
    const LayoutNeeds needs = NeedsOf(*child, axis);
    const bool isEmpty = needs.Preferred <= 0 && needs.Flexible <= 0;
    if (axis != _lineAxis || !_skipsEmpty || !isEmpty) children.push_back({child, needs});
  }
  return children;
}

// Children that keep their own size may have been resized since the calculation.
std::vector<LineGroup::MeasuredChild> LineGroup::TakeMeasured(int axis) {
  std::vector<MeasuredChild> measured = std::exchange(_measured, {});
  return Controls(axis) ? measured : Measure(axis);
}

void LineGroup::CalculateLayoutInputHorizontal() {
  Calculate(0);
}
void LineGroup::CalculateLayoutInputVertical() {
  Calculate(1);
}

void LineGroup::Calculate(int axis) {
  LayoutNeeds all;
  _measured = Measure(axis);
  for (const auto& [child, needs] : _measured) {
    if (axis == _lineAxis) {
      all = {all.Min + needs.Min, all.Preferred + needs.Preferred, all.Flexible + needs.Flexible};
    } else {
      // Expanding children across the line does not make the group itself flexible.
      const float flexible = Expands(axis) ? 0 : needs.Flexible;
      all = {std::max(all.Min, needs.Min), std::max(all.Preferred, needs.Preferred), std::max(all.Flexible, flexible)};
    }
  }
  float fixed = PaddingOf(axis);
  if (axis == _lineAxis && !_measured.empty()) fixed += _spacing * static_cast<float>(_measured.size() - 1);
  SetNeeds(axis, {all.Min + fixed, all.Preferred + fixed, all.Flexible});
}

void LineGroup::Arrange(int axis) {
  axis == _lineAxis ? ArrangeAlongLine(axis) : ArrangeAcross(axis);
}

void LineGroup::Put(SceneObject& child, int axis, float start, float room) {
  if (Controls(axis)) {
    Place(child, axis, start, room);
    return;
  }
  const Vector2 size = child.Rect().Size();
  Move(child, axis, start + (room - (axis == 0 ? size.X : size.Y)) * AlignmentOn(axis));
}

void LineGroup::ArrangeAcross(int axis) {
  const float room = OwnSize(axis) - PaddingOf(axis);
  for (const auto& [child, needs] : TakeMeasured(axis)) {
    const float size = std::max(needs.Min, needs.Flexible > 0 ? room : std::min(room, needs.Preferred));
    Put(*child, axis, StartOf(axis, size), size);
  }
}

void LineGroup::ArrangeAlongLine(int axis) {
  std::vector<MeasuredChild> children = TakeMeasured(axis);
  if (_isReversed) std::ranges::reverse(children);
  const LayoutNeeds& all = OwnNeeds(axis);
  const float surplus = OwnSize(axis) - all.Preferred;

  // When space is short, every child shrinks by the same fraction from its preferred size towards its minimum.
  const float spare = all.Preferred - all.Min;
  const float granted = spare > 0 ? std::clamp((OwnSize(axis) - all.Min) / spare, 0.f, 1.f) : 1;
  const float perShare = surplus > 0 && all.Flexible > 0 ? surplus / all.Flexible : 0;

  float at = PaddingBefore(axis);
  if (surplus > 0 && all.Flexible <= 0) at = StartOf(axis, all.Preferred - PaddingOf(axis));
  for (const auto& [child, needs] : children) {
    const float size = needs.Min + (needs.Preferred - needs.Min) * granted + needs.Flexible * perShare;
    Put(*child, axis, at, size);
    at += size + _spacing;
  }
}

}  // namespace Engine
