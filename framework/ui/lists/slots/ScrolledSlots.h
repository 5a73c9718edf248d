#pragma once

#include "engine/scene/Event.h"
#include "framework/ui/lists/slots/SlotsInternal.h"

namespace Engine {
class ScrollView;
}

namespace Halvik {

// Slots inside a scroll view. It can scroll to the end when entries are added, like a chat.
class ScrolledSlots : public Component {
 public:
  template <class T>
  void RebuildSlots(int count, FunctionRef<void(T& slot, int index)> setupSlot) {
    Rebuild(SlotType::Of<T>(), count, [&](Component& slot, int index) { setupSlot(dynamic_cast<T&>(slot), index); });
  }
  template <class T, std::ranges::random_access_range TList>
  void RebuildSlots(const TList& items, ItemSetup<T, TList> setupSlot) {
    RebuildSlots<T>(static_cast<int>(std::ranges::size(items)),
                    [&](T& slot, int index) { setupSlot(slot, std::ranges::begin(items)[index]); });
  }
  void DestroySlots();

  template <class T>
  void ExecuteOnEach(FunctionRef<void(T& slot)> action) {
    _internal.ForEach([&](Component& slot) {
      if (T* typed = dynamic_cast<T*>(&slot)) action(*typed);
    });
  }
  const std::vector<Ref<Component>>& SpawnedSlots() const { return _internal.Held(); }

  // Brings a slot to the middle of the view.
  void ScrollTo(int index);

  bool ScrollOnNewElements() const { return _scrollOnNewElements; }
  void SetScrollOnNewElements(bool scroll) { _scrollOnNewElements = scroll; }

  Event<> SlotsRebuiltEvent;

 private:
  friend struct ScrolledSlotsType;

  void Rebuild(const SlotType& type, int count, SlotAction setupSlot);
  bool ShouldScrollToEnd(int count) const;
  void ScrollToEnd();

  Ref<ScrollView> _scrollRect;
  Ref<SceneObject> _slotTemplate;
  bool _scrollOnNewElements = false;
  int _scrollWhenDistanceMax = 10;  // from the end, in content units; negative always scrolls

  SlotsInternal _internal;
};

}  // namespace Halvik
