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
const T* Configured() {
  StaticData* data = GameServices::StaticData();
  return data == nullptr ? nullptr : &data->Get<T>();
}

const Season* CurrentSeason() {
  return Live().Season.get();
}

}  // namespace

std::shared_ptr<PlayerItemExchangeActions> CollectiblesDataProvider::PlayerItemExchangeActions() {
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

const StaticCollectibleDecks* CollectiblesDataProvider::StaticCollectibleDecks() {
  return Configured<Zemlo::StaticCollectibleDecks>();
}
const StaticCollectibleEvents* CollectiblesDataProvider::StaticCollectibleEvents() {
  return Configured<Zemlo::StaticCollectibleEvents>();
}
const StaticCollectiblesSetRewards* CollectiblesDataProvider::StaticCollectiblesSetRewards() {
  return Configured<Zemlo::StaticCollectiblesSetRewards>();
}
const StaticExchangeEvents* CollectiblesDataProvider::StaticExchangeEvents() {
  return Configured<Zemlo::StaticExchangeEvents>();
}
const StaticCollectibleEventRewards* CollectiblesDataProvider::StaticCollectibleEventRewards() {
  return Configured<Zemlo::StaticCollectibleEventRewards>();
}

}  // namespace Zemlo
