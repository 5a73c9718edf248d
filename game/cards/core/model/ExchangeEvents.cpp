/*
 * Finds a season's exchange events by id, time or type, and works out which type of event a card
 * needs before it can be exchanged. The event's own times decide whether it is running, while its
 * type comes from the static definition with the same id. The result of GetExchangeEventType can
 * be passed to GetCurrentEvent to find a running event that suits the card.
 */
#include "game/cards/core/model/ExchangeEvents.h"

#include <algorithm>

#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/core/config/StaticCollectibleEvents.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/flow/GameServices.h"
#include "game/shell/items/ItemSlot.h"

namespace Zemlo {

// The default name, ExchangeEventType, would clash with the enum.
TYPE_AS(ExchangeEventTable, ExchangeEvent, SeasonEvent) {}

namespace {

// If several events match, the first in the array wins. Null entries are skipped before the
// predicate sees them.
template <class F>
ExchangeEvents::Event FindFirst(const ExchangeEvents& events, F&& matches) {
  const auto found = std::ranges::find_if(events.Value(), [&](const auto& event) { return event && matches(*event); });
  return found == events.Value().end() ? nullptr : *found;
}

}  // namespace

ExchangeEvents::Event ExchangeEvents::GetEvent(std::uint64_t exchangeEventId) const {
  return FindFirst(*this, [&](const auto& event) { return event.Id.Value() == exchangeEventId; });
}

ExchangeEvents::Event ExchangeEvents::GetCurrentEvent(std::int64_t currentTimestamp) const {
  return FindFirst(*this,
                   [&](const auto& event) { return event.GetState(currentTimestamp) == SeasonEventState::Active; });
}

ExchangeEvents::Event ExchangeEvents::GetCurrentEvent(std::int64_t currentTimestamp,
                                                      ExchangeEventType exchangeEventType) const {
  return FindFirst(*this, [&](const auto& event) {
    const auto definition = CollectiblesDataProvider::StaticExchangeEvents().GetOrDefault(event.Id.Value());
    // An event without a static definition has no type to compare, so it is not found here,
    // although the overload without a type can return it.
    return event.GetState(currentTimestamp) == SeasonEventState::Active && definition &&
           definition->Type == exchangeEventType;
  });
}

std::optional<ExchangeEventType> ExchangeEvents::GetExchangeEventType(std::uint64_t collectibleId) {
  const auto card = FindStaticItem(collectibleId);
  const auto set = FindCardSetOf(collectibleId);
  // Without a known card and a set of a real type, no event type can be derived.
  if (!card || !set || set->Type == DeckType::None) return std::nullopt;
  const bool isCampaign = set->Type == DeckType::Campaign;
  // An ExchangeEventOnly card needs Golden if its set is a campaign set and GoldenEvent otherwise.
  // FreeExchange leaves the switch and ends in the empty result, which means that no event is
  // needed.
  switch (StaticItemExtensions::ExchangeOption(*card)) {
    case ExchangeOption::FreeExchange:
      break;
    case ExchangeOption::ExchangeEventOnly:
      return isCampaign ? ExchangeEventType::Golden : ExchangeEventType::GoldenEvent;
    case ExchangeOption::SuperExchangeEventOnly:
      return isCampaign ? ExchangeEventType::Diamond : ExchangeEventType::DiamondEvent;
  }
  return std::nullopt;
}

std::vector<const ITimedEvent*> ExchangeEvents::GetTimedEvents() const {
  std::vector<const ITimedEvent*> events;
  for (const auto& event : Value()) {
    // Null entries are dropped, so callers can use each pointer, but only while the array keeps
    // the events.
    if (event) events.push_back(event.get());
  }
  return events;
}

std::shared_ptr<ExchangeEvents> SeasonExtensions::ExchangeEvents(const Season& season) {
  return season.GetExtensionData<std::shared_ptr<Zemlo::ExchangeEvents>>("card_exchange_events");
}

}  // namespace Zemlo
