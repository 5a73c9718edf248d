/*
 * Derives when a card can be traded from two flags in the item's extension data, and translates
 * the type of an exchange event to the same scale, so that a card and an event can be compared.
 */
#include "game/cards/core/config/ExchangeOption.h"

#include "engine/base/Enum.h"
#include "game/config/items/StaticItem.h"

namespace Zemlo {

ENUM(ExchangeOption, FreeExchange, ExchangeEventOnly, SuperExchangeEventOnly);
ENUM(ExchangeEventType, Golden, Diamond, GoldenEvent, DiamondEvent).UnknownIsZero();

// The two enums number their values differently (GoldenEvent is 2, ExchangeEventOnly is 1), so a
// cast would not do.
ExchangeOption ExchangeOptionExtensions::FromExchangeEventType(ExchangeEventType type) {
  switch (type) {
    case ExchangeEventType::Golden:
    case ExchangeEventType::GoldenEvent:
      return ExchangeOption::ExchangeEventOnly;
    case ExchangeEventType::Diamond:
    case ExchangeEventType::DiamondEvent:
      return ExchangeOption::SuperExchangeEventOnly;
  }
  return ExchangeOption::FreeExchange;
}

bool StaticItemExtensions::NonExchangeable(const StaticItem& item) {
  return item.GetExtensionData<bool>("gc");
}
bool StaticItemExtensions::SuperNonExchangeable(const StaticItem& item) {
  return item.GetExtensionData<bool>("dc");
}
ExchangeOption StaticItemExtensions::ExchangeOption(const StaticItem& item) {
  // The diamond flag is tested first, so a card with both flags counts as diamond.
  if (SuperNonExchangeable(item)) return Zemlo::ExchangeOption::SuperExchangeEventOnly;
  return NonExchangeable(item) ? Zemlo::ExchangeOption::ExchangeEventOnly : Zemlo::ExchangeOption::FreeExchange;
}
bool StaticItemExtensions::EventExchangeOnly(const StaticItem& item) {
  return ExchangeOption(item) != Zemlo::ExchangeOption::FreeExchange;
}

}  // namespace Zemlo
