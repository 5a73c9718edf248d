/*
 * Reads the card sets from the configuration and answers which sets a card belongs to and which
 * sets are in play. Lookups by type or card go through an index that is built on first use and
 * again after ClearCachedData. The static methods work with ids instead, which they take from live
 * data or from an event's definition, and GetActiveCollectibleSets turns such ids back into sets
 * through GetOrDefault.
 */
#include "game/cards/core/config/StaticCollectibleDecks.h"

#include <algorithm>
#include <array>

#include "framework/data/BoolConverter.h"
#include "framework/staticdata/StaticData.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleEvents.h"
#include "game/cards/core/model/CampaignCollectibleSets.h"
#include "game/cards/core/model/CollectibleEvents.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

ENUM(DeckType, None, Campaign, Event).UnknownIsZero();

TYPE(StaticCollectibleDeck, Bridge) {
  Member("n", &StaticCollectibleDeck::Name);
  Member("i", &StaticCollectibleDeck::IconAssetId);
  Member("t", &StaticCollectibleDeck::Type);
  Member("lvl", &StaticCollectibleDeck::RequiredLevel);
  Member("c", &StaticCollectibleDeck::Color);
  Member("c1", &StaticCollectibleDeck::ItemId1);
  Member("c2", &StaticCollectibleDeck::ItemId2);
  Member("c3", &StaticCollectibleDeck::ItemId3);
  Member("c4", &StaticCollectibleDeck::ItemId4);
  Member("c5", &StaticCollectibleDeck::ItemId5);
  Member("c6", &StaticCollectibleDeck::ItemId6);
  Member("c7", &StaticCollectibleDeck::ItemId7);
  Member("c8", &StaticCollectibleDeck::ItemId8);
  Member("c9", &StaticCollectibleDeck::ItemId9);
  Member("l1", &StaticCollectibleDeck::RequiredLevel1);
  Member("l2", &StaticCollectibleDeck::RequiredLevel2);
  Member("l3", &StaticCollectibleDeck::RequiredLevel3);
  Member("l4", &StaticCollectibleDeck::RequiredLevel4);
  Member("l5", &StaticCollectibleDeck::RequiredLevel5);
  Member("l6", &StaticCollectibleDeck::RequiredLevel6);
  Member("l7", &StaticCollectibleDeck::RequiredLevel7);
  Member("l8", &StaticCollectibleDeck::RequiredLevel8);
  Member("l9", &StaticCollectibleDeck::RequiredLevel9);
  Member("reward", &StaticCollectibleDeck::RewardId);
  Member("for_ex", &StaticCollectibleDeck::AllowDuplicatesExchange).Read<BoolConverter>();
}

static const Data::StaticGroup<StaticCollectibleDecks> CollectibleDecksGroup("static_carddecks");

std::vector<std::uint64_t> StaticCollectibleDeck::GetItemIds() const {
  std::vector<std::uint64_t> ids{ItemId1, ItemId2, ItemId3, ItemId4, ItemId5, ItemId6, ItemId7, ItemId8, ItemId9};
  std::erase(ids, 0);
  return ids;
}

std::int32_t StaticCollectibleDeck::GetRequiredLevelForItem(std::uint64_t cardId) const {
  const std::array<std::int32_t, MaxCards> levels{RequiredLevel1, RequiredLevel2, RequiredLevel3,
                                                  RequiredLevel4, RequiredLevel5, RequiredLevel6,
                                                  RequiredLevel7, RequiredLevel8, RequiredLevel9};
  // The index is taken after empty positions are dropped: with cards 7, 0 and 9 in the first three
  // positions, card 9 has index 1 and gets RequiredLevel2.
  const std::vector<std::uint64_t> ids = GetItemIds();
  const auto found = std::ranges::find(ids, cardId);
  return found == ids.end() ? 0 : levels[static_cast<std::size_t>(found - ids.begin())];
}

void StaticCollectibleDecks::BuildIndex() const {
  // ClearCachedData only resets the flag, so the old lists stay until the next lookup gets here
  // and clears them. Don't keep references from GetGroups or GetGroupsContainingItem across that.
  if (std::exchange(_isIndexed, true)) return;
  _byType.clear();
  _byCard.clear();
  for (const Deck& deck : GetAll()) {
    _byType[deck->Type].push_back(deck);
    // A card in several sets gets them in the order of GetAll, which decides what
    // GetGroupContainingItem returns.
    for (const std::uint64_t card : deck->GetItemIds()) _byCard[card].push_back(deck);
  }
}

const StaticCollectibleDecks::Decks& StaticCollectibleDecks::GetGroups(DeckType type) const {
  BuildIndex();
  // For a type without decks, operator[] adds an empty list, so there is something to refer to.
  return _byType[type];
}

StaticCollectibleDecks::Decks StaticCollectibleDecks::GetAllCollectibleSets() const {
  // This must be a copy: appending event sets to the indexed list would turn them into campaign
  // sets for later calls.
  Decks sets = GetGroups(DeckType::Campaign);
  std::ranges::copy(GetGroups(DeckType::Event), std::back_inserter(sets));
  return sets;
}

const StaticCollectibleDecks::Decks& StaticCollectibleDecks::GetGroupsContainingItem(std::uint64_t cardId) const {
  static const Decks none;
  BuildIndex();
  // Uses find, as operator[] would add an entry to the index for each unknown card.
  const auto found = _byCard.find(cardId);
  return found == _byCard.end() ? none : found->second;
}

StaticCollectibleDecks::Deck StaticCollectibleDecks::GetGroupContainingItem(std::uint64_t cardId) const {
  const Decks& sets = GetGroupsContainingItem(cardId);
  return sets.empty() ? nullptr : sets.front();
}

StaticCollectibleDecks::Ids StaticCollectibleDecks::GetCampaignCollectibleSets() {
  Ids ids;
  if (const auto sets =
          Halvik::GetOrDefault(CollectiblesDataProvider::PlayersCampaignCollectibleSets(), MyPlayerId())) {
    for (const auto& set : sets->Value()) {
      if (set) ids.push_back(set->Id.Value());
    }
  }
  return ids;
}

StaticCollectibleDecks::Ids StaticCollectibleDecks::GetAllActiveCollectibleEventsSets(std::int64_t currentTimestamp) {
  Ids ids;
  const auto events = CollectiblesDataProvider::CollectibleEvents();
  if (!events) return ids;
  // Live events decide what is running, but the sets of each come from its definition. A set in
  // two running events is returned twice.
  for (const auto& event : events->GetCurrentEvents(currentTimestamp)) {
    std::ranges::copy(GetCollectibleEventCollectibleSets(event->Id.Value()), std::back_inserter(ids));
  }
  return ids;
}

StaticCollectibleDecks::Ids StaticCollectibleDecks::GetCollectibleEventCollectibleSets(
    std::uint64_t collectiblesEventId) {
  const auto event = FindCardEvent(collectiblesEventId);
  return event ? event->SetIds() : Ids();
}

StaticCollectibleDecks::Ids StaticCollectibleDecks::GetActiveCollectibleSetsForExchangeEvent(
    std::uint64_t exchangeEventId, std::int64_t currentTimestamp) {
  const auto event = CollectiblesDataProvider::StaticExchangeEvents().GetOrDefault(exchangeEventId);
  if (!event) return {};
  // Golden and diamond events yield the same sets, as only the difference between campaign and
  // event sets matters here. Which cards in them can be traded depends on each card's own
  // ExchangeOption.
  switch (event->Type) {
    case ExchangeEventType::Golden:
    case ExchangeEventType::Diamond:
      return GetCampaignCollectibleSets();
    case ExchangeEventType::GoldenEvent:
    case ExchangeEventType::DiamondEvent:
      // A card event given by id is used whether or not it is running; currentTimestamp matters
      // only when the id is 0.
      return event->CollectiblesEventId != 0 ? GetCollectibleEventCollectibleSets(event->CollectiblesEventId)
                                             : GetAllActiveCollectibleEventsSets(currentTimestamp);
  }
  return {};
}

StaticCollectibleDecks::Decks StaticCollectibleDecks::GetActiveCollectibleSets(std::int64_t currentTimestamp) const {
  // Campaign sets come from the configuration here, not from the player's data as in
  // GetCampaignCollectibleSets. Event sets that the configuration doesn't have are left out.
  Decks sets = GetGroups(DeckType::Campaign);
  for (const std::uint64_t id : GetAllActiveCollectibleEventsSets(currentTimestamp)) {
    if (const Deck set = GetOrDefault(id)) sets.push_back(set);
  }
  return sets;
}

}  // namespace Zemlo
