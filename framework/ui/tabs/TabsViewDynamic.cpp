/*
 * Shows a number of tabs that is known only at run time and fills them through callbacks. Setup
 * has to come first: it stores the tab callback, builds one button per tab, prepares the pages and
 * selects the initial tab. Later switches go through SwitchToTab, which records the new index and
 * updates the buttons once the subclass has accepted the change. The version without scrolling
 * refills one container, while the scrollable one snaps a list of pages.
 */
#include "framework/ui/tabs/TabsViewDynamic.h"

#include "engine/base/Type.h"
#include "framework/ui/grids/LoopGridController.h"
#include "framework/ui/lists/scroll/ScrollRectSnap.h"
#include "framework/ui/lists/slots/Slots.h"

namespace Halvik {

TYPE(TabsViewDynamic, Component) {
  Field("_buttons", &TabsViewDynamic::_buttons).Optional().ListOf<TabButtonDynamic>();
  Event("onTabChanged", &TabsViewDynamic::TabChangedEvent);
  Handler("SwitchToTab", static_cast<void (TabsViewDynamic::*)(int)>(&TabsViewDynamic::SwitchToTab));
}
TYPE(TabsViewDynamicNoScroll, TabsViewDynamic) {
  Field("_tabContainer", &TabsViewDynamicNoScroll::_tabContainer);
}
TYPE(TabsViewDynamicScrollable, TabsViewDynamic) {
  Field("_tabs", &TabsViewDynamicScrollable::_tabs).ListOf<Component>();
  Field("_isDragging", &TabsViewDynamicScrollable::_isDragging);
}

void TabsViewDynamic::Setup(int amount, SetupAction onSetupTab, const SetupAction& onSetupButton, int initialTabIndex) {
  _onSetupTab = std::move(onSetupTab);
  _amount = std::max(amount, 0);
  // Without this reset, an initial tab equal to the previous one would count as already current,
  // and SwitchToTab would return before filling it with the new content.
  _currentTabIndex.reset();
  if (_buttons) {
    _buttons->RebuildSlots<TabButtonDynamic>(_amount, [&](TabButtonDynamic& button, int index) {
      button.Setup(index);
      button.ButtonClickedEvent.Add(this, &TabsViewDynamic::OnButtonClicked);
      if (onSetupButton) onSetupButton(button.Host(), index);
    });
  }
  SetupInternal();
  // Runs after the buttons exist, so the initial one can be marked as selected. It does not raise
  // TabChangedEvent, as listeners get TabsViewRebuiltEvent instead. With an amount of 0 or an
  // index out of range, no tab becomes current.
  SwitchToTab(initialTabIndex, true, false);
  // Set before the event, so its handlers already see an initialized view.
  _initialized = true;
  TabsViewRebuiltEvent.Invoke();
}

void TabsViewDynamic::SetupTab(SceneObject& object, int index) const {
  if (const SetupAction action = _onSetupTab) action(object, index);  // copy: the callback may call Setup again
}

void TabsViewDynamic::SwitchToTab(int index, bool instant, bool notify) {
  // With three tabs, indexes 0 to 2 are accepted. Selecting the current tab again does nothing and
  // raises no event.
  if (index < 0 || index >= _amount || index == _currentTabIndex) return;
  if (!TrySwitchToTabInternal(index, instant)) return;
  _currentTabIndex = index;
  if (_buttons) {
    _buttons->ExecuteOnEach<TabButton>(
        [this](TabButton& button) { button.SetIsSelected(button.Index() == _currentTabIndex); });
  }
  if (notify) TabChangedEvent.Invoke();
}

// All tabs share one container, so a switch means running the setup callback on it again with the
// new index. There is nothing to animate, hence the unused parameter.
bool TabsViewDynamicNoScroll::TrySwitchToTabInternal(int index, bool /*instant*/) {
  if (_tabContainer) SetupTab(*_tabContainer, index);
  return true;
}

void TabsViewDynamicScrollable::SetupInternal() {
  // Creates as many pages as there are tabs, so a tab index can be used directly as the page to
  // snap to.
  if (_tabs) _tabs->Setup<Component>(Amount(), this, &TabsViewDynamicScrollable::OnSetupPage);
}
bool TabsViewDynamicScrollable::TrySwitchToTabInternal(int index, bool instant) {
  if (!_tabs) return true;
  // Do not snap to a page that the player is still dragging to.
  const ScrollRectSnap* snap = _tabs->ScrollRectSnap();
  // A snap still happens if the player is dragging toward a different page, or if no drag is in
  // progress.
  if (snap == nullptr || !snap->IsBeingDragged() || snap->CurrentTarget() != index) _tabs->Snap(index, instant);
  return true;
}
void TabsViewDynamicScrollable::OnEnable() {
  ScrollRectSnap* snap = _tabs ? _tabs->ScrollRectSnap() : nullptr;
  if (snap == nullptr) return;
  snap->TargetIndexChangedEvent.Add(this, &TabsViewDynamicScrollable::OnTargetIndexChanged);
  snap->OnDragStartEvent.Add(this, &TabsViewDynamicScrollable::OnDragStart);
  snap->OnSnapEndEvent.Add(this, &TabsViewDynamicScrollable::OnSnapEnd);
  // Snap events raised while this component was disabled did not arrive, so the flag is taken from
  // the snap's present state.
  _isDragging = snap->IsLerping();
}
// Removes the same three handlers that OnEnable adds, so enabling the component again does not
// register them twice.
void TabsViewDynamicScrollable::OnDisable() {
  ScrollRectSnap* snap = _tabs ? _tabs->ScrollRectSnap() : nullptr;
  if (snap == nullptr) return;
  snap->TargetIndexChangedEvent.Remove(this, &TabsViewDynamicScrollable::OnTargetIndexChanged);
  snap->OnDragStartEvent.Remove(this, &TabsViewDynamicScrollable::OnDragStart);
  snap->OnSnapEndEvent.Remove(this, &TabsViewDynamicScrollable::OnSnapEnd);
}

}  // namespace Halvik
