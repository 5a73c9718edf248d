/*
 * Supplies a tabs view with its tabs and buttons through overridable getters, whose base versions
 * return empty lists. Lists are returned by value, so a caller works on its own copy.
 */
#pragma once

#include <vector>

#include "framework/ui/tabs/TabButton.h"
#include "framework/ui/tabs/TabInstance.h"

namespace Halvik {

// The tabs of a view in display order, which may differ from index order.
class TabsViewTabSet : public Component {
 public:
  virtual std::vector<Ref<TabInstance>> Tabs() const { return {}; }
};
class TabsViewGenericTabSet : public TabsViewTabSet {
 public:
  std::vector<Ref<TabInstance>> Tabs() const override { return _tabs; }

 private:
  friend struct TabsViewGenericTabSetType;
  std::vector<Ref<TabInstance>> _tabs;
};

class TabsViewButtonSet : public Component {
 public:
  virtual std::vector<Ref<TabButton>> Buttons() const { return {}; }
};
class TabViewGenericButtonSet : public TabsViewButtonSet {
 public:
  std::vector<Ref<TabButton>> Buttons() const override { return _buttons; }

 private:
  friend struct TabViewGenericButtonSetType;
  // For TabsViewConstantScrollable the order must match that of the pages, since it selects
  // buttons by position.
  std::vector<Ref<TabButton>> _buttons;
};

}  // namespace Halvik
