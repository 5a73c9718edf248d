/*
 * Keeps a view in step with the player's valid jokers and lets a joker among the gifts open the
 * exchange panel. A refresh reads the list, writes the count and the flag, and schedules the next
 * refresh for the end of the first joker, so an expiry shows up even if the gifts themselves do
 * not change.
 */
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/cards/exchange/Jokers.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/utils/TimedCall.h"
#include "game/home/gifts/slots/GiftSlotExtension.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/panels/PanelsManager.h"
#include "parts/core/gifts/Gifts.h"

namespace Zemlo {

// Tells a view whether the player has a joker.
class PlayerHasJokerProperty : public RefreshedOn<Component, Gifts> {
 public:
  bool PlayerHasJoker() {
    // The flag may be asked for before the first refresh; without this the answer would be the
    // default value.
    if (!_initialized) Refresh();
    return _playerHasJoker;
  }

 private:
  friend struct PlayerHasJokerPropertyType;

  void Refresh() override {
    _initialized = true;
    const auto jokers = GetValidJokers();
    _amount->SetText(jokers.size());
    _playerHasJoker = !jokers.empty();
    if (jokers.empty()) {
      _refresh.Cancel();
    } else {
      // The list is sorted by end, so the front is the next to expire. With ends at 100 and 250
      // the timer is set for 100, and for 250 once the first joker has left the list.
      _refresh.Schedule(jokers.front()->EndTimestamp(), WhileAlive(this, [this] { Refresh(); }));
    }
  }

  BoolMultiSwitchProperty _playerHasJoker;
  Ref<TextSetter> _amount;

  bool _initialized = false;
  TimedCall _refresh;
};

TYPE(PlayerHasJokerProperty, Component) {
  Field("_playerHasJoker", &PlayerHasJokerProperty::_playerHasJoker);
  Field("_amount", &PlayerHasJokerProperty::_amount);
}

// A joker among the gifts. The player chooses its card on the panel for the exchange.
class JokerGiftSlotExtension : public RewardsGiftSlotExtension {
  void Collect() override {
    if (CanBeCollected()) PanelsManager::Show(CollectiblesPanelType::JokerExchange);
  }
};

TYPE(JokerGiftSlotExtension, RewardsGiftSlotExtension) {}

}  // namespace Zemlo
