#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "framework/staticdata/LazyMap.h"

namespace Zemlo {

enum class DeckType : std::int32_t { None = 0, Campaign = 1, Event = 2 };

// A set of up to nine cards.
class StaticCollectibleDeck : public Bridge {
 public:
  static constexpr std::int32_t MaxCards = 9;

  std::uint64_t Key = 0;
  Primitive<std::string> Name;  // a translation tag
  std::uint64_t IconAssetId = 0;
  DeckType Type = DeckType::None;
  std::int32_t RequiredLevel = 0;
  Primitive<std::string> Color;
  // Card ids, 0 for an empty position, and the level that each position requires.
  std::uint64_t ItemId1 = 0, ItemId2 = 0, ItemId3 = 0, ItemId4 = 0, ItemId5 = 0, ItemId6 = 0, ItemId7 = 0, ItemId8 = 0,
                ItemId9 = 0;
  std::int32_t RequiredLevel1 = 0, RequiredLevel2 = 0, RequiredLevel3 = 0, RequiredLevel4 = 0, RequiredLevel5 = 0,
               RequiredLevel6 = 0, RequiredLevel7 = 0, RequiredLevel8 = 0, RequiredLevel9 = 0;
  std::uint64_t RewardId = 0;
  bool AllowDuplicatesExchange = false;

  void SetKey(std::uint64_t key) { Key = key; }

  std::vector<std::uint64_t> GetItemIds() const;  // without the empty positions
  // The levels belong to the cards returned by GetItemIds, in that order. Returns 0 for a card of another set.
  std::int32_t GetRequiredLevelForItem(std::uint64_t cardId) const;
};

class StaticCollectibleDecks : public LazyMap<std::uint64_t, StaticCollectibleDeck> {
 public:
  using Deck = std::shared_ptr<StaticCollectibleDeck>;
  using Decks = std::vector<Deck>;
  using Ids = std::vector<std::uint64_t>;

  using LazyMap::LazyMap;

  Deck GetOrDefault(std::uint64_t setId) const { return Get(setId); }
  const Decks& GetGroups(DeckType type) const;
  Decks GetAllCollectibleSets() const;  // campaign sets, then event sets
  const Decks& GetGroupsContainingItem(std::uint64_t cardId) const;
  Deck GetGroupContainingItem(std::uint64_t cardId) const;  // the first one, or null

  // Ids of the sets in play. These read the live data.
  static Ids GetCampaignCollectibleSets();  // of the logged-in player, including inactive ones
  static Ids GetAllActiveCollectibleEventsSets(std::int64_t currentTimestamp);
  static Ids GetCollectibleEventCollectibleSets(std::uint64_t collectiblesEventId);
  // The sets whose cards the exchange event trades.
  static Ids GetActiveCollectibleSetsForExchangeEvent(std::uint64_t exchangeEventId, std::int64_t currentTimestamp);
  // All campaign sets, then the sets of running card events.
  Decks GetActiveCollectibleSets(std::int64_t currentTimestamp) const;

 protected:
  void ClearCachedData() override { _isIndexed = false; }

 private:
  void BuildIndex() const;

  mutable bool _isIndexed = false;
  mutable std::map<DeckType, Decks> _byType;
  mutable std::unordered_map<std::uint64_t, Decks> _byCard;
};

}  // namespace Zemlo
