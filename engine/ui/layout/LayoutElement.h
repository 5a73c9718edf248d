#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/layout/ILayoutElement.h"

namespace Engine {

// Overrides its object's size requirements with explicit values.
class LayoutElement : public Component, public ILayoutElement {
 public:
  // If set, layout groups skip this object.
  bool IgnoresLayout() const override { return _ignoresLayout; }
  void SetIgnoresLayout(bool ignoresLayout);

  void SetMinWidth(float width);
  void SetPreferredWidth(float width);
  void SetPreferredHeight(float height);
  void SetFlexibleWidth(float share);
  void SetFlexibleHeight(float share);

  float MinWidth() const override { return _minWidth; }
  float PreferredWidth() const override { return _preferredWidth; }
  float FlexibleWidth() const override { return _flexibleWidth; }
  float MinHeight() const override { return _minHeight; }
  float PreferredHeight() const override { return _preferredHeight; }
  float FlexibleHeight() const override { return _flexibleHeight; }
  int LayoutPriority() const override { return _priority; }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsChanged() override;

 private:
  friend struct LayoutElementType;
  void Set(float& value, float next);

  float _minWidth = Unset;
  float _minHeight = Unset;
  float _preferredWidth = Unset;
  float _preferredHeight = Unset;
  float _flexibleWidth = Unset;
  float _flexibleHeight = Unset;
  int _priority = 1;
  bool _ignoresLayout = false;
};

}  // namespace Engine
