#pragma once

#include <cstdint>
#include <optional>

#include "framework/core/WeakEvent.h"
#include "framework/ui/switches/MultiSwitchProperty.h"

namespace Halvik {
class ReplaceObjectWithCanvasRender;
}

namespace Zemlo {

class CollectibleBehaviour;

// The place for a card in an exchange event. It is locked once the card has been traded.
class ExchangeEventCollectibleSlot : public Component {
 public:
  using CardId = std::optional<std::uint64_t>;

  void Setup(CardId id, bool isLocked);

  CardId Id() const { return _selectedCollectibleId; }
  void SetId(CardId id);
  void RemoveCollectible();

  // Raised when another card is shown, but not for the first one.
  IWeakObservable<>& CollectibleChangedEvent() { return _collectibleChangedEvent; }

 protected:
  void OnDisable() override { _initialized = false; }

 private:
  friend struct ExchangeEventCollectibleSlotType;
  void Redraw();

  BoolMultiSwitchProperty _isEmpty;
  BoolMultiSwitchProperty _isLocked;
  Ref<CollectibleBehaviour> _collectible;
  Ref<ReplaceObjectWithCanvasRender> _renderReplace;

  CardId _selectedCollectibleId;
  bool _initialized = false;
  WeakEvent<> _collectibleChangedEvent;
};

}  // namespace Zemlo
