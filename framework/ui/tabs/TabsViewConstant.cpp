/*
 * Switches between tabs that are laid out in a template. Button clicks, the default tab and
 * outside calls meet in SwitchToTab, which leaves the change itself to TrySwitchToTabInternal. The
 * version without scrolling shows one tab, hides the others and updates the buttons directly. The
 * scrollable version only starts a snap, and the buttons follow when the snap reports a new
 * target. A tab's Index() and its position in the list are separate numbers, and each method works
 * with one or the other.
 */
#include "framework/ui/tabs/TabsViewConstant.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "framework/core/Services.h"
#include "framework/ui/lists/scroll/ScrollRectSnap.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Halvik {

TYPE(TabsViewConstant, Component) {
  Field("_tabSet", &TabsViewConstant::_tabSet);
  Field("_buttonSet", &TabsViewConstant::_buttonSet).Optional();
  Field("_defaultTabOnStart", &TabsViewConstant::_defaultTabOnStart);
  Field("_tabChangedSwitch", &TabsViewConstant::_tabChangedSwitch).Optional();
  Event("onTabChanged", &TabsViewConstant::TabChangedEvent);
  // SwitchToTab is overloaded, so the cast selects the version with a single int, which asks for a
  // switch that is not instant.
  Handler("SwitchToTab", static_cast<void (TabsViewConstant::*)(int)>(&TabsViewConstant::SwitchToTab));
}
TYPE(TabsViewConstantNoScroll, TabsViewConstant) {}
TYPE(TabsViewConstantScrollable, TabsViewConstant) {
  Field("_scrollRectSnap", &TabsViewConstantScrollable::_scrollRectSnap);
  Field("_canvasGroup", &TabsViewConstantScrollable::_canvasGroup).Optional();
}

std::vector<Ref<TabInstance>> TabsViewConstant::Tabs() const {
  return _tabSet ? _tabSet->Tabs() : std::vector<Ref<TabInstance>>();
}
std::vector<Ref<TabButton>> TabsViewConstant::Buttons() const {
  return _buttonSet ? _buttonSet->Buttons() : std::vector<Ref<TabButton>>();
}

void TabsViewConstant::Awake() {
  for (const Ref<TabButton>& button : Buttons()) {
    if (button) button->ButtonClickedEvent.Add(this, &TabsViewConstant::OnButtonClicked);
  }
}
void TabsViewConstant::Start() {
  // The value -1 means that no tab is chosen at start. The default tab appears instantly, without
  // a transition.
  if (_defaultTabOnStart != -1) SwitchToTab(_defaultTabOnStart, true);
}
void TabsViewConstant::OnButtonClicked(const Ref<TabButton>& button) {
  SwitchToTab(button->Index(), false);
}

bool TabsViewConstant::SwitchToTab(int index, bool instant) {
  if (!TrySwitchToTabInternal(index, instant)) return false;
  // Kept in a variable because Tabs() returns a new vector on each call, and the iterators
  // compared and subtracted below must belong to the same one.
  const std::vector<Ref<TabInstance>> tabs = Tabs();
  const auto shown = std::ranges::find_if(tabs, [index](const auto& tab) { return tab && tab->Index() == index; });
  // The switch receives the position, not the index: if the tabs have indexes 2, 0 and 1,
  // switching to index 0 sets state 1.
  if (_tabChangedSwitch && shown != tabs.end()) _tabChangedSwitch->SetState(shown - tabs.begin());
  return true;
}

TabInstance* TabsViewConstant::GetTabByIndex(int index) const {
  const std::vector<Ref<TabInstance>> tabs = Tabs();
  return index < 0 || index >= static_cast<int>(tabs.size()) ? nullptr : tabs[static_cast<std::size_t>(index)].Get();
}

TabInstance* TabsViewConstant::FindTab(int index) const {
  for (const Ref<TabInstance>& tab : Tabs()) {
    if (tab && tab->Index() == index) return tab.Get();
  }
  Services::Log()->Error("Could not snap to tab: could not find tab with given index",
                         {"Index: " + std::to_string(index)}, &Host());
  return nullptr;
}

// Matches buttons by their own Index(). The event is raised even if no button has this index, so a
// view without buttons still reports its changes.
void TabsViewConstant::NotifyButtonsByButtonIndex(int index) {
  for (const Ref<TabButton>& button : Buttons()) {
    if (button) button->SetIsSelected(button->Index() == index);
  }
  TabChangedEvent.Invoke(index);
}

// Takes a position, as the scroll snap reports it, and translates it for the event. If the buttons
// have indexes 2, 0 and 1, position 1 selects the middle button and the event receives 0.
void TabsViewConstant::NotifyButtons(int selectedIndex) {
  const std::vector<Ref<TabButton>> buttons = Buttons();
  for (int place = 0; place < static_cast<int>(buttons.size()); ++place) {
    const Ref<TabButton>& button = buttons[static_cast<std::size_t>(place)];
    if (button) button->SetIsSelected(place == selectedIndex);
  }
  // The loop has deselected all the buttons by now, and without a button there is no index to
  // report.
  if (selectedIndex < 0 || selectedIndex >= static_cast<int>(buttons.size())) return;
  const Ref<TabButton>& selected = buttons[static_cast<std::size_t>(selectedIndex)];
  if (selected) TabChangedEvent.Invoke(selected->Index());
}

bool TabsViewConstantNoScroll::TrySwitchToTabInternal(int index, bool instant) {
  const TabInstance* found = FindTab(index);
  // Checked before any tab is touched, so a refused switch leaves the visible tab and the buttons
  // as they were.
  if (found == nullptr || !found->CanGetSelected()) return false;
  for (const Ref<TabInstance>& tab : Tabs()) {
    if (tab) tab->SetState(tab == found, instant);
  }
  NotifyButtonsByButtonIndex(index);
  return true;
}

void TabsViewConstantScrollable::Awake() {
  // The base version connects the button clicks. Without this call only the scroll view could
  // change the tab.
  TabsViewConstant::Awake();
  if (!_scrollRectSnap) return;
  _scrollRectSnap->TargetIndexChangedEvent.Add(this, &TabsViewConstantScrollable::OnTargetIndexChanged);
  _scrollRectSnap->OnDragStartEvent.Add(this, &TabsViewConstantScrollable::OnDragStart);
  _scrollRectSnap->OnSnapEndEvent.Add(this, &TabsViewConstantScrollable::OnSnapEnd);
}
// The group stays disabled beyond the end of the drag, until the snap that follows has finished
// and OnSnapEnd enables it again.
void TabsViewConstantScrollable::OnDragStart() {
  if (_canvasGroup) _canvasGroup->SetInteractable(false);
}
void TabsViewConstantScrollable::OnSnapEnd() {
  if (_canvasGroup) _canvasGroup->SetInteractable(true);
}
bool TabsViewConstantScrollable::TrySwitchToTabInternal(int index, bool instant) {
  const TabInstance* found = FindTab(index);
  // The buttons are not updated here. The snap reports its target to OnTargetIndexChanged, so
  // clicks and drags update them along the same path.
  if (found != nullptr && _scrollRectSnap) _scrollRectSnap->Snap(&found->TabRoot(), instant);
  return found != nullptr;
}

}  // namespace Halvik
