#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "game/cards/core/config/ExchangeOption.h"

namespace Zemlo {

class StaticExchangeEvent;

namespace ExchangeEventUtils {

// The panels of exchange events come in two looks. The second one is for events that trade the cards of a card event.
template <class T>
T SelectByExchangeEventType(ExchangeEventType exchangeEventType, T defaultObject, T collectibleEventObject) {
  const bool isCardEvent =
      exchangeEventType == ExchangeEventType::GoldenEvent || exchangeEventType == ExchangeEventType::DiamondEvent;
  return isCardEvent ? collectibleEventObject : defaultObject;
}

// Returns null for an unknown event.
std::shared_ptr<StaticExchangeEvent> GetDefinition(std::uint64_t exchangeEventId);

// Lets the player choose who gets the card. `onClosed` receives a player id, or 0.
void ShowReceivers(ExchangeEventType exchangeEventType, std::uint64_t cardId,
                   std::function<void(std::int64_t playerId)> onClosed);

}  // namespace ExchangeEventUtils

}  // namespace Zemlo
