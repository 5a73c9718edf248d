#pragma once

#include <memory>

namespace Zemlo {

class CardItemOwners;
class CardItemReceivers;
class CollectibleEvents;
class ExchangeEvents;
class PlayerCollectibles;
class PlayerDuplicatesExchanges;
class PlayerItemExchangeActions;
class PlayersCampaignCollectibleSets;
class StaticCollectibleDecks;
class StaticCollectibleEventRewards;
class StaticCollectibleEvents;
class StaticCollectiblesSetRewards;
class StaticExchangeEvents;

// The cards' part of the game's data. Everything is null while the data is missing.
struct CollectiblesDataProvider {
  // Live data
  static std::shared_ptr<Zemlo::PlayerItemExchangeActions> PlayerItemExchangeActions();
  static std::shared_ptr<Zemlo::PlayerCollectibles> PlayerCollectibles();
  static std::shared_ptr<Zemlo::PlayerDuplicatesExchanges> PlayerDuplicatesExchanges();
  static std::shared_ptr<Zemlo::CardItemOwners> CardItemOwners();
  static std::shared_ptr<Zemlo::CardItemReceivers> CardItemReceivers();
  static std::shared_ptr<Zemlo::PlayersCampaignCollectibleSets> PlayersCampaignCollectibleSets();
  // Of the current season
  static std::shared_ptr<Zemlo::CollectibleEvents> CollectibleEvents();
  static std::shared_ptr<Zemlo::ExchangeEvents> ExchangeEvents();

  // Configuration
  static const Zemlo::StaticCollectibleDecks* StaticCollectibleDecks();
  static const Zemlo::StaticCollectibleEvents* StaticCollectibleEvents();
  static const Zemlo::StaticCollectiblesSetRewards* StaticCollectiblesSetRewards();
  static const Zemlo::StaticExchangeEvents* StaticExchangeEvents();
  static const Zemlo::StaticCollectibleEventRewards* StaticCollectibleEventRewards();
};

}  // namespace Zemlo
