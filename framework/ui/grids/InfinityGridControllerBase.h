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
  // None when it is of another kind.
  template <class T>
  T* GetBehaviourAs() const {
    return dynamic_cast<T*>(Behaviour.Get());
  }
};

// A list of any length that has slots only for what can be seen:
//
//   _ranking->Setup<RankingSlot>(players.size(), this, &RankingPanel::OnSetupSlot);
//
//   void RankingPanel::OnSetupSlot(const InfinityGridElement& element) {
//     element.GetBehaviourAs<RankingSlot>()->Show(_players[element.Index]);
//   }
class InfinityGridControllerBase : public Component {
 public:
  // The handler is called now for each slot in sight, and later whenever scrolling brings an entry there.
  template <class T, class C, class B>
  void Setup(int elementsCount, C* target, void (B::*handler)(const InfinityGridElement&)) {
    SetupObjectEvent.Add(target, handler);
    SetupElements(SlotType::Of<T>(), elementsCount);
  }

  int ElementsCount() const { return _elementsCount; }
  // Every slot that there is, in order; hidden ones last, with no index.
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
