#pragma once

#include <cstdint>
#include <memory>
#include <vector>

namespace Zemlo {

class CardItemOwners;
class CardItemReceivers;
class CollectibleEvent;
class CollectibleEvents;
class ExchangeEvents;
class PlayerCollectibles;
class PlayerDuplicatesExchanges;
class PlayerItemExchangeActions;
class PlayersCampaignCollectibleSets;
class StaticCollectibleDeck;
class StaticCollectibleDecks;
class StaticCollectibleEvent;
class StaticCollectibleEventRewards;
class StaticCollectibleEvents;
class StaticCollectiblesSetRewards;
class StaticExchangeEvents;

// The cards' part of the game's data. Live data is null while it is missing, and a table of the configuration is empty.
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
  static const Zemlo::StaticCollectibleDecks& StaticCollectibleDecks();
  static const Zemlo::StaticCollectibleEvents& StaticCollectibleEvents();
  static const Zemlo::StaticCollectiblesSetRewards& StaticCollectiblesSetRewards();
  static const Zemlo::StaticExchangeEvents& StaticExchangeEvents();
  static const Zemlo::StaticCollectibleEventRewards& StaticCollectibleEventRewards();
};

// These return null if there is none.
std::shared_ptr<StaticCollectibleDeck> FindCardSet(std::uint64_t setId);
std::shared_ptr<StaticCollectibleDeck> FindCardSetOf(std::uint64_t cardId);  // the first set with the card
std::shared_ptr<StaticCollectibleEvent> FindCardEvent(std::uint64_t eventId);

// The card events that are running now.
std::vector<std::shared_ptr<CollectibleEvent>> CurrentCardEvents();
// The first of them with the set, or null.
std::shared_ptr<CollectibleEvent> FindCurrentCardEventWith(std::uint64_t setId);

}  // namespace Zemlo
