#pragma once

#include "engine/controls/ScrollView.h"
#include "framework/core/IEventListener.h"
#include "framework/diagnostics/console/ConsoleEvents.h"
#include "framework/diagnostics/console/window/ConsoleTextSlot.h"
#include "framework/ui/lists/slots/SlotsInternal.h"

namespace Halvik::DevConsole {

// The scrolling list of output lines. It follows new lines unless it was scrolled away from the end.
class ConsoleSlots : public Component, public IEventListener<ConsoleFontSizeChangedEvent> {
 public:
  // Shows exactly `count` slots, reusing them by index.
  template <class T>
  void RebuildSlots(int count, FunctionRef<void(T& slot, int index)> setupSlot) {
    Rebuild(SlotType::Of<T>(), count, [&](Component& slot, int index) { setupSlot(dynamic_cast<T&>(slot), index); });
  }
  template <class T>
  void ExecuteOnEach(FunctionRef<void(T& slot)> action) const {
    _internal.ForEach([&](Component& slot) {
      if (T* typed = dynamic_cast<T*>(&slot)) action(*typed);
    });
  }

  void ScrollToEnd();
  void ScrollTo(int index);    // centres the slot
  void SetFontSize(int size);  // ignores sizes below 1

  bool ScrollOnNewElements() const { return _scrollOnNewElements; }
  void SetScrollOnNewElements(bool scrolls) { _scrollOnNewElements = scrolls; }

  void OnEvent(ConsoleFontSizeChangedEvent& event) override { SetFontSize(event.FontSize); }

 protected:
  void Start() override;

 private:
  friend struct ConsoleSlotsType;

  void Rebuild(const SlotType& type, int count, SlotAction setupSlot);
  bool ShouldScrollToEnd(int count) const;
  Sequence ScrollWhileLayoutSettles();

  Ref<ScrollView> _scrollRect;
  Ref<ConsoleTextSlot> _slotTemplate;
  bool _scrollOnNewElements = true;
  int _scrollWhenDistanceMax = 10;  // from the end; negative means any distance

  SlotsInternal _internal;
  SequenceHandle _scrolling;
};

}  // namespace Halvik::DevConsole
