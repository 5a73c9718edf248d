/*
 * Fetches the game's card data from two sources: live data, read through Live() or the current
 * season, and configuration tables, read through GameServices. Nothing is kept here except an
 * empty table for each configuration type, so a getter looks up the present state each time it is
 * called. The free functions at the end build on these getters and pass missing data on as null or
 * an empty list.
 */
#include "game/cards/core/CollectiblesDataProvider.h"

#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/core/config/StaticCollectibleEvents.h"
#include "game/cards/core/model/CampaignCollectibleSets.h"
#include "game/cards/core/model/CardTrades.h"
#include "game/cards/core/model/CollectibleEvents.h"
#include "game/cards/core/model/ExchangeEvents.h"
#include "game/cards/core/model/PlayerCollectibles.h"
#include "game/config/StaticData.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/league/Season.h"

namespace Zemlo {

namespace {

template <class T>
const T& Configured() {
  // One empty table exists for each T and lives until the program ends, because callers get a
  // reference and may use it after the call. A lookup such as FindCardSet then finds nothing while
  // there is no configuration.
  static const T none("none");
  StaticData* data = GameServices::StaticData();
  return data == nullptr ? none : data->Get<T>();
}

// The pointer is only borrowed from the live data, so use it at once and don't store it. It is
// null without a season, so both season getters check it before they dereference it.
const Season* CurrentSeason() {
  return Live().Season.get();
}

}  // namespace

std::shared_ptr<PlayerItemExchangeActions> CollectiblesDataProvider::PlayerItemExchangeActions() {
  // The class needs its Zemlo:: prefix: inside this method the plain name means the method itself,
  // which hides the class. The same holds for the getters below.
  return Live().Get<Zemlo::PlayerItemExchangeActions>();
}
std::shared_ptr<PlayerCollectibles> CollectiblesDataProvider::PlayerCollectibles() {
  return Live().Get<Zemlo::PlayerCollectibles>();
}
std::shared_ptr<PlayerDuplicatesExchanges> CollectiblesDataProvider::PlayerDuplicatesExchanges() {
  return Live().Get<Zemlo::PlayerDuplicatesExchanges>();
}
std::shared_ptr<CardItemOwners> CollectiblesDataProvider::CardItemOwners() {
  return Live().Get<Zemlo::CardItemOwners>();
}
std::shared_ptr<CardItemReceivers> CollectiblesDataProvider::CardItemReceivers() {
  return Live().Get<Zemlo::CardItemReceivers>();
}
std::shared_ptr<PlayersCampaignCollectibleSets> CollectiblesDataProvider::PlayersCampaignCollectibleSets() {
  return Live().Get<Zemlo::PlayersCampaignCollectibleSets>();
}

std::shared_ptr<CollectibleEvents> CollectiblesDataProvider::CollectibleEvents() {
  const Season* season = CurrentSeason();
  return season == nullptr ? nullptr : SeasonExtensions::CollectibleEvents(*season);
}
std::shared_ptr<ExchangeEvents> CollectiblesDataProvider::ExchangeEvents() {
  const Season* season = CurrentSeason();
  return season == nullptr ? nullptr : SeasonExtensions::ExchangeEvents(*season);
}

const StaticCollectibleDecks& CollectiblesDataProvider::StaticCollectibleDecks() {
  return Configured<Zemlo::StaticCollectibleDecks>();
}
const StaticCollectibleEvents& CollectiblesDataProvider::StaticCollectibleEvents() {
  return Configured<Zemlo::StaticCollectibleEvents>();
}
const StaticCollectiblesSetRewards& CollectiblesDataProvider::StaticCollectiblesSetRewards() {
  return Configured<Zemlo::StaticCollectiblesSetRewards>();
}
const StaticExchangeEvents& CollectiblesDataProvider::StaticExchangeEvents() {
  return Configured<Zemlo::StaticExchangeEvents>();
}
const StaticCollectibleEventRewards& CollectiblesDataProvider::StaticCollectibleEventRewards() {
  return Configured<Zemlo::StaticCollectibleEventRewards>();
}

std::shared_ptr<StaticCollectibleDeck> FindCardSet(std::uint64_t setId) {
  return CollectiblesDataProvider::StaticCollectibleDecks().GetOrDefault(setId);
}

std::shared_ptr<StaticCollectibleDeck> FindCardSetOf(std::uint64_t cardId) {
  return CollectiblesDataProvider::StaticCollectibleDecks().GetGroupContainingItem(cardId);
}

std::shared_ptr<StaticCollectibleEvent> FindCardEvent(std::uint64_t eventId) {
  return CollectiblesDataProvider::StaticCollectibleEvents().GetOrDefault(eventId);
}

std::vector<std::shared_ptr<CollectibleEvent>> CurrentCardEvents() {
  const auto events = CollectiblesDataProvider::CollectibleEvents();
  // An empty list stands for no season as well as for no running event, so callers can loop over
  // it without a check.
  if (!events) return {};
  return events->GetCurrentEvents(GameServices::GetCurrentTimestamp());
}

std::shared_ptr<CollectibleEvent> FindCurrentCardEventWith(std::uint64_t setId) {
  const auto events = CollectiblesDataProvider::CollectibleEvents();
  return events ? events->GetCurrentEventContainingSet(setId, GameServices::GetCurrentTimestamp()) : nullptr;
}

}  // namespace Zemlo
