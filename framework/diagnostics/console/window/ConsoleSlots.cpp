#include "framework/diagnostics/console/window/ConsoleSlots.h"

#include "engine/base/Type.h"
#include "framework/core/ServiceLocator.h"
#include "framework/diagnostics/console/window/ConsoleFontChanger.h"
#include "framework/ui/layout/Positioning.h"

namespace Halvik::DevConsole {

TYPE(ConsoleSlots, Component) {
  Field("_scrollRect", &ConsoleSlots::_scrollRect);
  Field("_slotTemplate", &ConsoleSlots::_slotTemplate);
  Field("_scrollOnNewElements", &ConsoleSlots::_scrollOnNewElements);
  Field("_scrollWhenDistanceMax", &ConsoleSlots::_scrollWhenDistanceMax);
}

void ConsoleSlots::Start() {
  SetFontSize(ConsoleFontChanger::GetFontSize());
  if (Services::Initialized()) Services::Core()->EventsHub->Subscribe<ConsoleFontSizeChangedEvent>(this);
}

void ConsoleSlots::Rebuild(const SlotType& type, int count, SlotAction setupSlot) {
  const bool shouldScroll = ShouldScrollToEnd(count);
  _internal.Rebuild(type, count, setupSlot, _slotTemplate ? &_slotTemplate->Host() : nullptr, _scrollRect->Content());
  if (!shouldScroll) return;
  StopSequence(_scrolling);
  _scrolling = StartSequence(ScrollWhileLayoutSettles());
}

bool ConsoleSlots::ShouldScrollToEnd(int count) const {
  const auto shown = static_cast<int>(_internal.Held().size());
  if (!_scrollOnNewElements || (shown > 0 && shown >= count)) return false;
  if (_scrollWhenDistanceMax < 0 || _scrolling.IsRunning()) return true;

  const auto maxDistance = static_cast<float>(_scrollWhenDistanceMax);
  const Vector2 size = _scrollRect->Content()->Rect().SizeDelta();
  const Vector2 position = _scrollRect->NormalizedPosition();
  if (_scrollRect->ScrollsHorizontally()) return size.X * position.X < maxDistance;
  if (!_scrollRect->ScrollsVertically()) return false;
  // Content that fits reports the top position, although its end is in view.
  return size.Y <= _scrollRect->ViewBounds().Height + maxDistance || size.Y * position.Y < maxDistance;
}

Sequence ConsoleSlots::ScrollWhileLayoutSettles() {
  constexpr int SettlingFrames = 2;
  ScrollToEnd();
  for (int frame = 0; frame < SettlingFrames; ++frame) {
    co_await NextFrame();
    ScrollToEnd();
  }
}

void ConsoleSlots::ScrollToEnd() {
  Positioning::ScrollToEnd(*_scrollRect);
}

void ConsoleSlots::ScrollTo(int index) {
  const auto& slots = _internal.Held();
  if (index < 0 || index >= std::ssize(slots)) return;
  const Ref<Component>& slot = slots[static_cast<std::size_t>(index)];
  if (!slot) return;
  StopSequence(_scrolling);
  Positioning::ScrollToCenterTarget(_scrollRect.Get(), &slot->Host());
}

void ConsoleSlots::SetFontSize(int size) {
  if (size < 1) return;
  if (_slotTemplate) _slotTemplate->SetFontSize(size);
  ExecuteOnEach<ConsoleTextSlot>([size](ConsoleTextSlot& slot) { slot.SetFontSize(size); });
}

}  // namespace Halvik::DevConsole
