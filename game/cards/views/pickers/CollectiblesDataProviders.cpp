/*
 * Decides which sets or duplicate cards a picker offers. The derived providers supply set or card
 * ids, and GetDataInternal turns them into groups or into a sorted list of duplicates. The helpers
 * before them are combined for this: they drop locked sets, expand sets into cards, subtract one
 * list from another and look up the owned amounts.
 */
#include "game/cards/views/pickers/CollectiblesDataProviders.h"

#include <algorithm>
#include <unordered_set>

#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/ExchangeOption.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/core/locks/CollectibleSetLocks.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/cards/core/model/ExchangeEvents.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/flow/GameServices.h"
#include "game/shell/items/ItemSlot.h"

namespace Zemlo {

namespace {

using Ids = std::vector<std::uint64_t>;

// Filters its own copy of the ids and keeps their order; a set counts as open when it has no locks
// at all.
Ids OpenSets(Ids setIds) {
  const auto locks = CollectibleSetLockFactory::ForMyPlayer();
  std::erase_if(setIds, [&](std::uint64_t id) { return !locks.GetCollectibleSetLocks(id).IsEmpty(); });
  return setIds;
}

Ids ActiveSets() {
  Ids ids;
  for (const auto& set :
       CollectiblesDataProvider::StaticCollectibleDecks().GetActiveCollectibleSets(GameServices::GetCurrentTimestamp()))
    ids.push_back(set->Key);
  return ids;
}

// Ids without a set are skipped. A card that is in several sets appears several times, which
// DuplicatesAmong evens out later.
Ids CardsOf(const Ids& setIds) {
  Ids cards;
  for (const std::uint64_t setId : setIds) {
    const auto set = FindCardSet(setId);
    if (set) std::ranges::copy(set->GetItemIds(), std::back_inserter(cards));
  }
  return cards;
}

// Keeps the order of what remains: 1, 2, 3 without 2 gives 1, 3.
Ids Without(Ids cards, const Ids& others) {
  const std::unordered_set<std::uint64_t> removed(others.begin(), others.end());
  std::erase_if(cards, [&](std::uint64_t id) { return removed.contains(id); });
  return cards;
}

// 0 for a card that is in no set.
std::uint64_t FirstSetOf(const std::shared_ptr<StaticItem>& card) {
  const auto set = FindCardSetOf(card->Key);
  return set ? set->Key : 0;
}

CollectibleDuplicatesDataProvider::Cards DuplicatesAmong(const Ids& cardIds) {
  CollectibleDuplicatesDataProvider::Cards duplicates;
  std::unordered_set<std::uint64_t> known;
  for (const std::uint64_t id : cardIds) {
    // A repeated id fails to insert and yields null, so each card is listed once. For ids 5, 5, 7
    // with three copies of 5 and one of 7, the result is just 5.
    const auto card = known.insert(id).second ? FindStaticItem(id) : nullptr;
    if (card && PlayerItemsExtensions::GetAmount(id) > 1) duplicates.push_back(card);
  }
  return duplicates;
}

}  // namespace

std::vector<std::shared_ptr<GroupedCollectibleData>> CollectibleGroupsDataProvider::GetDataInternal() {
  std::vector<std::shared_ptr<GroupedCollectibleData>> groups;
  for (const std::uint64_t id : OpenSets(SetIds())) groups.push_back(std::make_shared<GroupedCollectibleData>(id));
  return groups;
}

Ids ActiveEventCollectibleSetsDataProvider::SetIds() const {
  return StaticCollectibleDecks::GetAllActiveCollectibleEventsSets(GameServices::GetCurrentTimestamp());
}

Ids ExchangeEventItemsDataProvider::SetIds() const {
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  const auto events = CollectiblesDataProvider::ExchangeEvents();
  const auto event = events ? events->GetCurrentEvent(now) : nullptr;
  // The same timestamp picks the event and its sets, so both are judged at one moment. Without
  // exchange events or a current one the list is empty.
  return event ? StaticCollectibleDecks::GetActiveCollectibleSetsForExchangeEvent(event->Id.Value(), now) : Ids();
}

Ids RequestableCollectiblesDataProvider::SetIds() const {
  return ActiveSets();
}

CollectibleDuplicatesDataProvider::Cards CollectibleDuplicatesDataProvider::GetDataInternal() {
  Cards cards = DuplicatesAmong(CardIds());
  // Ascending by quality, then by set key: the pairs (2, 10), (1, 30), (2, 5) become (1, 30), (2,
  // 5), (2, 10). The stable sort leaves cards of equal quality and set in the order of the set.
  std::ranges::stable_sort(cards, {}, [](const auto& card) { return std::pair(card->Quality, FirstSetOf(card)); });
  return cards;
}

Ids CampaignDuplicatesDataProvider::CardIds() const {
  return CardsOf(OpenSets(StaticCollectibleDecks::GetCampaignCollectibleSets()));
}

Ids DuplicatesFromCurrentEventDataProvider::CardIds() const {
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  // A card that is also in an open campaign set is left out here, since
  // CampaignDuplicatesDataProvider already lists it.
  return Without(CardsOf(OpenSets(StaticCollectibleDecks::GetAllActiveCollectibleEventsSets(now))),
                 CardsOf(OpenSets(StaticCollectibleDecks::GetCampaignCollectibleSets())));
}

Ids DuplicatesFromPreviousEventsDataProvider::CardIds() const {
  Ids setIds;
  for (const auto& set : CollectiblesDataProvider::StaticCollectibleDecks().GetAll()) {
    // Takes sets by this flag alone, whether or not they are active; the subtraction below then
    // removes cards that an active and open set also holds.
    if (set->AllowDuplicatesExchange) setIds.push_back(set->Key);
  }
  return Without(CardsOf(setIds), CardsOf(OpenSets(ActiveSets())));
}

Ids SendableDuplicatesDataProvider::CardIds() const {
  return CardsOf(OpenSets(ActiveSets()));
}

// Replaces the sorting of the base class and also drops cards that can be exchanged only in
// events.
CollectibleDuplicatesDataProvider::Cards SendableDuplicatesDataProvider::GetDataInternal() {
  Cards cards = DuplicatesAmong(CardIds());
  std::erase_if(cards, [](const auto& card) { return StaticItemExtensions::EventExchangeOnly(*card); });
  // Descending by set key, with quality playing no part. Keys 12, 0, 40 come out as 40, 12, 0, so
  // cards without a set are last.
  std::ranges::stable_sort(cards, std::greater(), FirstSetOf);
  return cards;
}

}  // namespace Zemlo
