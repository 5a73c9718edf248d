#pragma once

#include "framework/ui/lists/slots/SlotsBase.h"

namespace Engine {
class ScrollView;
}

namespace Halvik {

// Slots inside a scroll view. It can scroll to the end when entries are added, like a chat.
class ScrolledSlots : public SlotsBase {
 public:
  void DestroySlots();

  // Brings a slot to the middle of the view.
  void ScrollTo(int index);

  bool ScrollOnNewElements() const { return _scrollOnNewElements; }
  void SetScrollOnNewElements(bool scroll) { _scrollOnNewElements = scroll; }

 private:
  friend struct ScrolledSlotsType;

  void Rebuild(const SlotType& type, int count, SlotAction setupSlot) override;
  bool ShouldScrollToEnd(int count) const;
  void ScrollToEnd();

  Ref<ScrollView> _scrollRect;
  Ref<SceneObject> _slotTemplate;
  bool _scrollOnNewElements = false;
  int _scrollWhenDistanceMax = 10;  // from the end, in content units; negative always scrolls
};

}  // namespace Halvik
