/*
 * Gives the content of a tab an index for lookup, a root object to scroll to and a switch that
 * shows or hides it. The index comes from the template or from an enum value.
 */
#pragma once

#include "engine/scene/Component.h"

namespace Halvik {

class MultiSwitch;

// The content of one tab.
class TabInstance : public Component {
 public:
  virtual int Index() const = 0;
  // If this returns false, TabsViewConstantNoScroll refuses the switch and keeps the current tab.
  virtual bool CanGetSelected() const { return true; }
  virtual SceneObject& TabRoot() const { return Host(); }
  virtual void SetState(bool visible, bool instant = false);

 private:
  friend struct TabInstanceType;

  Ref<MultiSwitch> _visibleSwitch;  // state 1 while visible
};

class TabInstanceGeneric : public TabInstance {
 public:
  int Index() const override { return _index; }

 private:
  friend struct TabInstanceGenericType;
  int _index = 0;
};

// See TabButtonWithEnum.
template <class TEnum>
class TabInstanceWithEnum : public TabInstance {
 public:
  int Index() const override { return static_cast<int>(_type); }
  TEnum Type() const { return _type; }

 protected:
  TEnum _type{};
};

}  // namespace Halvik
