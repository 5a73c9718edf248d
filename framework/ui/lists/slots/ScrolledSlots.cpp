/*
 * Fills the content of a scroll view with slots and follows the end of the list as it grows.
 * Rebuild() decides first whether to scroll, then lets the shared slot code create or reuse the
 * slots, raises the event, and scrolls at once and again after one and two frames.
 */
#include "framework/ui/lists/slots/ScrolledSlots.h"

#include "engine/base/Type.h"
#include "engine/controls/ScrollView.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/layout/Positioning.h"

namespace Halvik {

TYPE(ScrolledSlots, Component) {
  Field("_scrollRect", &ScrolledSlots::_scrollRect);
  Field("_slotTemplate", &ScrolledSlots::_slotTemplate).SlotTemplate();
  Field("_scrollOnNewElements", &ScrolledSlots::_scrollOnNewElements);
  Field("_scrollWhenDistanceMax", &ScrolledSlots::_scrollWhenDistanceMax);
  Event("onSlotsRebuilt", &ScrolledSlots::SlotsRebuiltEvent);
}

void ScrolledSlots::Rebuild(const SlotType& type, int count, SlotAction setupSlot) {
  // Must be asked before the slots change, because it compares `count` with the slots held so far
  // and reads the old scroll position.
  const bool shouldScroll = ShouldScrollToEnd(count);
  _internal.Rebuild(type, count, setupSlot, _slotTemplate.Get(), _scrollRect ? _scrollRect->Content() : nullptr);
  SlotsRebuiltEvent.Invoke();
  if (!shouldScroll) return;
  ScrollToEnd();
  auto* runner = FindService<ICoroutineRunner>();
  if (runner == nullptr) return;
  // Repeat until the new slots' texts and images have their final sizes.
  for (const int frames : {1, 2}) runner->ScheduleWithFrames(frames, WhileAlive(this, [this] { ScrollToEnd(); }));
}

void ScrolledSlots::DestroySlots() {
  _internal.Destroy();
  SlotsRebuiltEvent.Invoke();
}

// Position 0 is the end of the list: the bottom or the left.
bool ScrolledSlots::ShouldScrollToEnd(int count) const {
  const int held = static_cast<int>(_internal.Held().size());
  // Only growth scrolls: with 3 slots held, a count of 3 does nothing, while 4 goes on to the
  // distance check. An empty list passes with any count.
  if (!_scrollOnNewElements || !_scrollRect || (held != 0 && held >= count)) return false;
  if (_scrollWhenDistanceMax < 0) return true;
  if (_scrollRect->Content() == nullptr) return false;
  // With a content height of 500, a normalized position of 0.01 gives a distance of 5, which
  // scrolls at the default limit of 10; 0.1 gives 50, which does not.
  const Vector2 distance = _scrollRect->Content()->Rect().SizeDelta() * _scrollRect->NormalizedPosition();
  const auto most = static_cast<float>(_scrollWhenDistanceMax);
  if (_scrollRect->ScrollsHorizontally()) return distance.X < most;
  return _scrollRect->ScrollsVertically() && distance.Y < most;
}

void ScrolledSlots::ScrollToEnd() {
  if (_scrollRect) Positioning::ScrollToEnd(*_scrollRect);
}

void ScrolledSlots::ScrollTo(int index) {
  const auto& slots = _internal.Held();
  if (index < 0 || index >= std::ssize(slots)) return;
  const Ref<Component>& slot = slots[static_cast<std::size_t>(index)];
  if (slot) Positioning::ScrollToCenterTarget(_scrollRect.Get(), &slot->Host());
}

}  // namespace Halvik
