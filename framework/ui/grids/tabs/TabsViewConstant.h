#pragma once

#include "framework/ui/grids/tabs/TabSets.h"

namespace Engine {
class CanvasGroup;
}

namespace Halvik {

class ScrollRectSnap;

// Tabs and buttons that a template lays out. A tab is named by its index, or by a value of the tabs' enumeration.
class TabsViewConstant : public Component {
 public:
  bool SwitchToTab(int index, bool instant);
  void SwitchToTab(int index) { SwitchToTab(index, false); }

  // The tab that shows now: the first of this value that lets itself be selected. None when there is none.
  template <class TEnum>
  TabInstanceWithEnum<TEnum>* TrySwitchingToTabWithEnum(TEnum value, bool instant = false) {
    for (const Ref<TabInstance>& tab : Tabs()) {
      auto* named = dynamic_cast<TabInstanceWithEnum<TEnum>*>(tab.Get());
      if (named != nullptr && named->Type() == value && SwitchToTab(named->Index(), instant)) return named;
    }
    return nullptr;
  }

  // By its place among the tabs.
  TabInstance* GetTabByIndex(int index) const;
  // By its own index.
  template <class TEnum>
  TabInstanceWithEnum<TEnum>* GetTabByIndex(int index) const {
    for (const Ref<TabInstance>& tab : Tabs()) {
      auto* named = dynamic_cast<TabInstanceWithEnum<TEnum>*>(tab.Get());
      if (named != nullptr && named->Index() == index) return named;
    }
    return nullptr;
  }

  Event<int> TabChangedEvent;  // with the index of the new one

 protected:
  void Awake() override;
  void Start() override;

  virtual bool TrySwitchToTabInternal(int index, bool instant) = 0;

  std::vector<Ref<TabInstance>> Tabs() const;
  std::vector<Ref<TabButton>> Buttons() const;
  // Both tell of the change too: by the button's place, and by its index.
  void NotifyButtons(int selectedIndex);
  void NotifyButtonsByButtonIndex(int index);
  // None, and an error, when no tab has it.
  TabInstance* FindTab(int index) const;

 private:
  friend struct TabsViewConstantType;
  void OnButtonClicked(const Ref<TabButton>& button);

  Ref<TabsViewTabSet> _tabSet;
  Ref<TabsViewButtonSet> _buttonSet;
  int _defaultTabOnStart = -1;
  Ref<MultiSwitch> _tabChangedSwitch;  // shows the place of the tab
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
  Ref<CanvasGroup> _canvasGroup;  // of the buttons, which rest during a drag
};

}  // namespace Halvik
