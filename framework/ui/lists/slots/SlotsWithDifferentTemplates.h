#pragma once

#include <vector>

#include "engine/scene/Event.h"
#include "framework/ui/lists/slots/ITemplateComparison.h"
#include "framework/ui/lists/slots/SlotType.h"
#include "framework/ui/switches/MultiSwitchProperty.h"

namespace Halvik {

// Slots that may each use a different template, such as chat lines or mixed offers.
class SlotsWithDifferentTemplates : public Component {
 public:
  template <class T>
  using TemplateProvider = FunctionRef<T*(int index)>;

  template <class T>
  void RebuildSlots(int count, FunctionRef<void(T& slot, int index)> setupSlot, TemplateProvider<T> templateProvider) {
    Rebuild(
        SlotType::Of<T>(), count, [&](Component& slot, int index) { setupSlot(dynamic_cast<T&>(slot), index); },
        [&](int index) { return dynamic_cast<Component*>(templateProvider(index)); });
  }
  void DestroySlots();

  template <class T>
  void ExecuteOnEach(FunctionRef<void(T& slot)> action) {
    const std::vector<Ref<Component>> now = _used;  // an action may rebuild them
    for (const Ref<Component>& slot : now) {
      if (T* typed = dynamic_cast<T*>(slot.Get())) action(*typed);
    }
  }
  const std::vector<Ref<Component>>& SpawnedSlots() const { return _used; }
  const ITemplateComparison& TemplateComparison();

  Event<> SlotsRebuiltEvent;

 private:
  friend struct SlotsWithDifferentTemplatesType;

  void Rebuild(const SlotType& type, int count, SlotAction setupSlot, FunctionRef<Component*(int)> templateProvider);
  Component* GetSlot(const SlotType& type, const Component* slotTemplate, SceneObject* parent);
  void ReleaseUsed();
  void DestroyUnused();

  BoolMultiSwitchProperty _anySlotsSpawned;
  Ref<SceneObject> _parent;  // defaults to this object

  std::vector<Ref<Component>> _used;    // in order
  std::vector<Ref<Component>> _unused;  // from the last rebuild, in order; reused entries are null
  std::size_t _firstUnused = 0;
  const ITemplateComparison* _templateComparison = nullptr;
};

}  // namespace Halvik
