/*
 * Keeps the tab count, the selected index and the fill callback in a base class, and leaves it to
 * derived classes how a switch is carried out. Button clicks and, in the grid variant, changes of
 * the target index both enter through the one-argument SwitchToTab, so they are handled alike: not
 * instant, and with notification. The content comes from the caller's callback, which gets the
 * object to fill and the index of the tab.
 */
#pragma once

#include <functional>
#include <optional>

#include "framework/ui/grids/InfinityGridControllerBase.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "framework/ui/tabs/TabButton.h"

namespace Halvik {

class LoopGridController;
class Slots;

// A tabs view with a run-time number of tabs, each filled by a callback.
class TabsViewDynamic : public Component {
 public:
  using SetupAction = std::function<void(SceneObject& object, int index)>;

  void Setup(int amount, SetupAction onSetupTab, const SetupAction& onSetupButton = {}, int initialTabIndex = 0);
  void SwitchToTab(int index) { SwitchToTab(index, false, true); }

  // Returns 0 both for the first tab and while no index is stored, so the result alone does not
  // prove that a tab is selected.
  int CurrentTabIndex() const { return _currentTabIndex.value_or(0); }
  int Amount() const { return _amount; }
  bool Initialized() const { return _initialized; }
  const SetupAction& OnSetupTab() const { return _onSetupTab; }

  Event<> TabsViewRebuiltEvent;
  Event<> TabChangedEvent;

 protected:
  virtual void SetupInternal() {}
  virtual bool TrySwitchToTabInternal(int index, bool instant) = 0;
  void SetupTab(SceneObject& object, int index) const;

 private:
  friend struct TabsViewDynamicType;
  void SwitchToTab(int index, bool instant, bool notify);
  void OnButtonClicked(const Ref<TabButton>& button) { SwitchToTab(button->Index()); }

  Ref<Slots> _buttons;

  SetupAction _onSetupTab;
  std::optional<int> _currentTabIndex;
  int _amount = 0;
  bool _initialized = false;
};

// Reuses one object for all tabs and refills it on each switch.
class TabsViewDynamicNoScroll : public TabsViewDynamic {
 protected:
  bool TrySwitchToTabInternal(int index, bool instant) override;

 private:
  friend struct TabsViewDynamicNoScrollType;
  Ref<SceneObject> _tabContainer;
};

// One page for each tab, in a loop grid.
class TabsViewDynamicScrollable : public TabsViewDynamic {
 protected:
  void SetupInternal() override;
  bool TrySwitchToTabInternal(int index, bool instant) override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct TabsViewDynamicScrollableType;
  void OnSetupPage(const InfinityGridElement& element) { SetupTab(element.Object(), element.Index); }
  void OnTargetIndexChanged(int index) { SwitchToTab(index); }
  // The flag stays set after the drag itself, through the snap that follows, and is cleared when
  // OnSnapEnd is called.
  void OnDragStart() { _isDragging = true; }
  void OnSnapEnd() { _isDragging = false; }

  Ref<LoopGridController> _tabs;
  BoolMultiSwitchProperty _isDragging;
};

}  // namespace Halvik
