#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Event.h"
#include "framework/ui/lists/slots/SlotsInternal.h"

namespace Halvik {

// The part that the lists with a single slot template share. Each instance is filled from one entry of the caller's
// data:
//
//   _rewards->RebuildSlots<RewardSlot>(awards, [](RewardSlot& slot, const Award& award) { slot.Setup(award); });
//
// Instances are reused by position. Each is set up before it is activated.
class SlotsBase : public Component {
 public:
  template <class T>
  void RebuildSlots(int count, FunctionRef<void(T& slot, int index)> setupSlot) {
    Rebuild(SlotType::Of<T>(), count, [&](Component& slot, int index) { setupSlot(dynamic_cast<T&>(slot), index); });
  }
  template <class T, std::ranges::random_access_range TList>
  void RebuildSlots(const TList& items, ItemSetup<T, TList> setupSlot) {
    std::vector<std::size_t> subjects;
    for (const auto& item : items) subjects.push_back(SubjectOf(item));
    _internal.SetSubjects(std::move(subjects));
    RebuildSlots<T>(static_cast<int>(std::ranges::size(items)),
                    [&](T& slot, int index) { setupSlot(slot, std::ranges::begin(items)[index]); });
  }

  // Includes hidden slots.
  template <class T>
  void ExecuteOnEach(FunctionRef<void(T& slot)> action) {
    ForEach([&](Component& slot) {
      if (T* typed = dynamic_cast<T*>(&slot)) action(*typed);
    });
  }
  const std::vector<Ref<Component>>& SpawnedSlots() const { return _internal.Held(); }

  Event<> SlotsRebuiltEvent;

 protected:
  // Identifies what a slot stands for, by the item's id or else by its hash. Returns 0 for items without either. The
  // hash of a pointer changes when its item is made anew.
  template <class T>
  static std::size_t SubjectOf(const T& item) {
    if constexpr (requires { static_cast<std::int64_t>(item->Id); }) {
      return item ? static_cast<std::size_t>(static_cast<std::int64_t>(item->Id)) : 0;
    } else if constexpr (requires { std::hash<T>()(item); }) {
      return std::hash<T>()(item);
    } else {
      return 0;
    }
  }

  virtual void Rebuild(const SlotType& type, int count, SlotAction setupSlot) = 0;
  virtual void ForEach(FunctionRef<void(Component& slot)> action) { _internal.ForEach(action); }

  SlotsInternal _internal;
};

}  // namespace Halvik
