#include "engine/ui/layout/LayoutElement.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {

TYPE(LayoutElement, Component) {
  Field("ignore", &LayoutElement::_ignoresLayout);
  Field("minWidth", &LayoutElement::_minWidth);
  Field("minHeight", &LayoutElement::_minHeight);
  Field("preferredWidth", &LayoutElement::_preferredWidth);
  Field("preferredHeight", &LayoutElement::_preferredHeight);
  Field("flexibleWidth", &LayoutElement::_flexibleWidth);
  Field("flexibleHeight", &LayoutElement::_flexibleHeight);
  Field("priority", &LayoutElement::_priority);
}

void LayoutElement::Set(float& value, float next) {
  if (value == next) return;
  value = next;
  OnFieldsChanged();
}

void LayoutElement::SetIgnoresLayout(bool ignoresLayout) {
  if (_ignoresLayout == ignoresLayout) return;
  _ignoresLayout = ignoresLayout;
  OnFieldsChanged();
}
void LayoutElement::SetMinWidth(float width) {
  Set(_minWidth, width);
}
void LayoutElement::SetPreferredWidth(float width) {
  Set(_preferredWidth, width);
}
void LayoutElement::SetPreferredHeight(float height) {
  Set(_preferredHeight, height);
}
void LayoutElement::SetFlexibleWidth(float share) {
  Set(_flexibleWidth, share);
}
void LayoutElement::SetFlexibleHeight(float share) {
  Set(_flexibleHeight, share);
}

void LayoutElement::OnEnable() {
  Layout::MarkDirty(Host());
}
void LayoutElement::OnDisable() {
  Layout::MarkDirty(Host());
}
void LayoutElement::OnFieldsChanged() {
  Layout::MarkDirty(Host());
}

}  // namespace Engine
