#include "game/cards/core/model/CardEventUpdates.h"

#include "game/cards/core/CollectiblesDataProvider.h"

namespace Zemlo {

// The season keeps the events after the returned pointers are gone.

const CollectibleEvents* CollectibleEventUpdatesProvider::TimedEventsProvider() const {
  return CollectiblesDataProvider::CollectibleEvents().get();
}

const ExchangeEvents* ExchangeEventUpdatesProvider::TimedEventsProvider() const {
  return CollectiblesDataProvider::ExchangeEvents().get();
}

}  // namespace Zemlo
