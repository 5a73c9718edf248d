#pragma once

#include <cstdint>

namespace Zemlo {

class StaticItem;

// When a card can be traded.
enum class ExchangeOption : std::int32_t {
  FreeExchange = 0,            // at any time
  ExchangeEventOnly = 1,       // golden cards
  SuperExchangeEventOnly = 2,  // diamond cards
};

// The golden and diamond types trade cards of campaign sets, the other two cards of event sets.
enum class ExchangeEventType : std::int32_t { Golden = 0, Diamond = 1, GoldenEvent = 2, DiamondEvent = 3 };

namespace ExchangeOptionExtensions {

// The cards that an exchange event of this type trades.
ExchangeOption FromExchangeEventType(ExchangeEventType type);

}  // namespace ExchangeOptionExtensions

namespace StaticItemExtensions {

bool NonExchangeable(const StaticItem& item);       // a golden card
bool SuperNonExchangeable(const StaticItem& item);  // a diamond card
Zemlo::ExchangeOption ExchangeOption(const StaticItem& item);
bool EventExchangeOnly(const StaticItem& item);

}  // namespace StaticItemExtensions

}  // namespace Zemlo
