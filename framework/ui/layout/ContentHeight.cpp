/*
 * Measures the tallest child that takes part in the layout and reports the result, capped at _max,
 * as this object's preferred height. Switching the component on or off or changing its fields
 * requests a new layout pass.
 */
#include "framework/ui/layout/ContentHeight.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Layout.h"

namespace Halvik {

TYPE(ContentHeight, Component) {
  Field("max", &ContentHeight::_max);
}

void ContentHeight::CalculateLayoutInputVertical() {
  _height = 0;
  for (const auto& child : Host().Children()) {
    if (!child->IsActive() || child->IsDestroyed() || Layout::IsIgnored(*child)) continue;
    const RectTransform& rect = child->Rect();
    const bool isStretched = rect.AnchorMin().Y != rect.AnchorMax().Y;
    // With stretched anchors, SizeDelta is the child's height minus its parent's. Insets of 10 at
    // the top and bottom make it -20, so 20 is added to what the child needs.
    const float insets = isStretched ? -rect.SizeDelta().Y : 0;
    _height = std::max(_height, Layout::PreferredSize(*child).Y + insets);
  }
  _height = std::min(_height, _max);
}

void ContentHeight::OnEnable() {
  Layout::MarkDirty(Host());
}
void ContentHeight::OnDisable() {
  Layout::MarkDirty(Host());
}
void ContentHeight::OnFieldsChanged() {
  Layout::MarkDirty(Host());
}

}  // namespace Halvik
