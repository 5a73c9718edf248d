#pragma once

#include <vector>

#include "engine/scene/Event.h"
#include "framework/ui/lists/slots/SlotType.h"

namespace Halvik {

// A slot of a virtual grid and the entry that it shows.
struct InfinityGridElement {
  Ref<Component> Behaviour;
  int Index = -1;

  SceneObject& Object() const { return Behaviour->Host(); }
  // Returns null if the slot is not a T.
  template <class T>
  T* GetBehaviourAs() const {
    return dynamic_cast<T*>(Behaviour.Get());
  }
};

// A virtualized list that creates slots only for the visible entries:
//
//   _ranking->Setup<RankingSlot>(players.size(), this, &RankingPanel::OnSetupSlot);
//
//   void RankingPanel::OnSetupSlot(const InfinityGridElement& element) {
//     element.GetBehaviourAs<RankingSlot>()->Show(_players[element.Index]);
//   }
class InfinityGridControllerBase : public Component {
 public:
  // Calls the handler for each visible slot now, and later whenever an entry scrolls into view.
  template <class T, class C, class B>
  void Setup(int elementsCount, C* target, void (B::*handler)(const InfinityGridElement&)) {
    SetupObjectEvent.Add(target, handler);
    SetupElements(SlotType::Of<T>(), elementsCount);
  }

  int ElementsCount() const { return _elementsCount; }
  // Returns all slots in order. Hidden slots come last and have index -1.
  virtual const std::vector<InfinityGridElement>& GetVisibleElements() const = 0;
  virtual void Snap(int elementIndex, bool instant) = 0;
  virtual void Clear() = 0;

  Event<InfinityGridElement> SetupObjectEvent;

 protected:
  virtual void InternalSetup(const SlotType& type) = 0;

 private:
  void SetupElements(const SlotType& type, int elementsCount) {
    _elementsCount = std::max(elementsCount, 0);
    InternalSetup(type);
  }

  int _elementsCount = 0;
};

}  // namespace Halvik
