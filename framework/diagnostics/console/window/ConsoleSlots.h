#pragma once

#include "engine/controls/ScrollView.h"
#include "framework/core/IEventListener.h"
#include "framework/diagnostics/console/ConsoleEvents.h"
#include "framework/diagnostics/console/window/ConsoleTextSlot.h"
#include "framework/ui/lists/slots/SlotsBase.h"

namespace Halvik::DevConsole {

// The scrolling list of output lines. It follows new lines unless it was scrolled away from the end.
class ConsoleSlots : public SlotsBase, public IEventListener<ConsoleFontSizeChangedEvent> {
 public:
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

  void Rebuild(const SlotType& type, int count, SlotAction setupSlot) override;
  bool ShouldScrollToEnd(int count) const;
  Sequence ScrollWhileLayoutSettles();

  Ref<ScrollView> _scrollRect;
  Ref<ConsoleTextSlot> _slotTemplate;
  bool _scrollOnNewElements = true;
  int _scrollWhenDistanceMax = 10;  // from the end; negative means any distance

  SequenceHandle _scrolling;
};

}  // namespace Halvik::DevConsole
