#pragma once

#include "framework/ui/tabs/TabSets.h"

namespace Engine {
class CanvasGroup;
}

namespace Halvik {

class ScrollRectSnap;

// A fixed set of tabs and buttons defined in a template. Tabs are identified by index or enum value.
class TabsViewConstant : public Component {
 public:
  bool SwitchToTab(int index, bool instant);
  void SwitchToTab(int index) { SwitchToTab(index, false); }

  // Switches to the first selectable tab with this value. Returns the tab, or null.
  template <class TEnum>
  TabInstanceWithEnum<TEnum>* TrySwitchingToTabWithEnum(TEnum value, bool instant = false) {
    for (const Ref<TabInstance>& tab : Tabs()) {
      auto* named = dynamic_cast<TabInstanceWithEnum<TEnum>*>(tab.Get());
      if (named != nullptr && named->Type() == value && SwitchToTab(named->Index(), instant)) return named;
    }
    return nullptr;
  }

  // Looks up a tab by its position in the tab set.
  TabInstance* GetTabByIndex(int index) const;
  // Looks up a tab by its Index().
  template <class TEnum>
  TabInstanceWithEnum<TEnum>* GetTabByIndex(int index) const {
    for (const Ref<TabInstance>& tab : Tabs()) {
      auto* named = dynamic_cast<TabInstanceWithEnum<TEnum>*>(tab.Get());
      if (named != nullptr && named->Index() == index) return named;
    }
    return nullptr;
  }

  Event<int> TabChangedEvent;  // receives the new tab's index

 protected:
  void Awake() override;
  void Start() override;

  virtual bool TrySwitchToTabInternal(int index, bool instant) = 0;

  std::vector<Ref<TabInstance>> Tabs() const;
  std::vector<Ref<TabButton>> Buttons() const;
  // Select a button by position or by index, and raise TabChangedEvent.
  void NotifyButtons(int selectedIndex);
  void NotifyButtonsByButtonIndex(int index);
  // Logs an error and returns null if no tab has this index.
  TabInstance* FindTab(int index) const;

 private:
  friend struct TabsViewConstantType;
  void OnButtonClicked(const Ref<TabButton>& button);

  Ref<TabsViewTabSet> _tabSet;
  Ref<TabsViewButtonSet> _buttonSet;
  int _defaultTabOnStart = -1;
  Ref<MultiSwitch> _tabChangedSwitch;  // set to the tab's position
};

// One tab at a time, all in the same place.
class TabsViewConstantNoScroll : public TabsViewConstant {
 protected:
  bool TrySwitchToTabInternal(int index, bool instant) override;
};

// Tabs side by side, as the pages of a scroll view.
class TabsViewConstantScrollable : public TabsViewConstant {
 protected:
  void Awake() override;
  bool TrySwitchToTabInternal(int index, bool instant) override;

 private:
  friend struct TabsViewConstantScrollableType;
  void OnTargetIndexChanged(int index) { NotifyButtons(index); }
  void OnDragStart();
  void OnSnapEnd();

  Ref<ScrollRectSnap> _scrollRectSnap;
  Ref<CanvasGroup> _canvasGroup;  // of the buttons, which are disabled during a drag
};

}  // namespace Halvik
