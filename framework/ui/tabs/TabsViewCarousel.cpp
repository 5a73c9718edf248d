/*
 * Moves a dynamic tabs view to its next tab on a timer. Each tab change restarts the timer through
 * Schedule, which compares the new tab with _scheduledTabIndex to tell the carousel's own switch
 * from the player's and picks the delay to match. The start of a drag stops the timer, and
 * disabling the component stops it and removes the handlers.
 */
#include "framework/ui/tabs/TabsViewCarousel.h"

#include "engine/base/Type.h"
#include "framework/ui/lists/scroll/ScrollRectSnap.h"
#include "framework/ui/tabs/TabsViewDynamic.h"

namespace Halvik {

TYPE(TabsViewCarousel, Component) {
  Field("_tabsView", &TabsViewCarousel::_tabsView);
  Field("_scrollRectSnap", &TabsViewCarousel::_scrollRectSnap);
  Field("_cooldown", &TabsViewCarousel::_cooldown);
  Field("_switchTime", &TabsViewCarousel::_switchTime);
}

void TabsViewCarousel::OnEnable() {
  if (_scrollRectSnap) {
    _scrollRectSnap->OnDragStartEvent.Add(this, &TabsViewCarousel::OnDragStart);
    _scrollRectSnap->OnDragEndIndexEvent.Add(this, &TabsViewCarousel::OnDragEnd);
  }
  if (!_tabsView) return;
  _tabsView->TabChangedEvent.Add(this, &TabsViewCarousel::Schedule);
  _tabsView->TabsViewRebuiltEvent.Add(this, &TabsViewCarousel::OnRebuilt);
  // If the view was set up earlier, its rebuilt event has been missed, so the timer starts here.
  // Otherwise that event starts it later.
  if (_tabsView->Initialized()) OnRebuilt();
}
void TabsViewCarousel::OnDisable() {
  if (_scrollRectSnap) {
    _scrollRectSnap->OnDragStartEvent.Remove(this, &TabsViewCarousel::OnDragStart);
    _scrollRectSnap->OnDragEndIndexEvent.Remove(this, &TabsViewCarousel::OnDragEnd);
  }
  if (_tabsView) {
    _tabsView->TabChangedEvent.Remove(this, &TabsViewCarousel::Schedule);
    _tabsView->TabsViewRebuiltEvent.Remove(this, &TabsViewCarousel::OnRebuilt);
  }
  ClearSchedule();
}

void TabsViewCarousel::Schedule() {
  // An empty optional equals no index, so a change that SwitchAfter did not announce gets the
  // cooldown.
  const bool wasOwnTurn = _scheduledTabIndex == _tabsView->CurrentTabIndex();
  if (wasOwnTurn) _scheduledTabIndex.reset();
  // Schedule can run inside the sequence it replaces, through the event raised by SwitchToTab. The
  // new handle is therefore stored before the old sequence is stopped.
  SequenceHandle before = std::exchange(_switch, StartSequence(SwitchAfter(wasOwnTurn ? _switchTime : _cooldown)));
  StopSequence(before);
}

Sequence TabsViewCarousel::SwitchAfter(float seconds) {
  co_await Seconds(seconds);
  if (!_tabsView || _tabsView->Amount() == 0) co_return;
  // With three tabs, tab 2 is followed by (2 + 1) % 3 = 0. The check above also prevents a
  // division by zero.
  const int next = (_tabsView->CurrentTabIndex() + 1) % _tabsView->Amount();
  // Must be set before the switch, because Schedule reads it while SwitchToTab is still running.
  _scheduledTabIndex = next;
  _tabsView->SwitchToTab(next);
}

void TabsViewCarousel::ClearSchedule() {
  _scheduledTabIndex.reset();
  StopSequence(_switch);
}

void TabsViewCarousel::OnRebuilt() {
  // Marks the current tab as the carousel's own turn, so the first wait is _switchTime and not the
  // cooldown.
  _scheduledTabIndex = _tabsView->CurrentTabIndex();
  Schedule();
}

void TabsViewCarousel::OnDragStart() {
  if (!_tabsView) return;
  _onDragStartTabIndex = _tabsView->CurrentTabIndex();
  ClearSchedule();
}
// If the drag changed the tab, TabChangedEvent has already rescheduled.
void TabsViewCarousel::OnDragEnd() {
  const std::optional<int> before = std::exchange(_onDragStartTabIndex, {});
  if (_tabsView && before == _tabsView->CurrentTabIndex()) Schedule();
}

}  // namespace Halvik
