#pragma once

#include <cstdint>
#include <optional>
#include <utility>
#include <vector>

#include "framework/core/ICustomService.h"
#include "game/flow/Actions.h"
#include "game/net/Request.h"

namespace Zemlo {

namespace Messages {

struct CardsGetAllMessage : Request<"cards/getall", Number<"player_id">> {
  using Request::Request;
};
struct CardsGetMessage : Request<"cards/getdeck", Number<"player_id">, Unsigned<"deck_id">> {
  using Request::Request;
};
struct CardsRequestItemMessage : LoggedMessage {
  CardsRequestItemMessage(std::uint64_t cardId, std::optional<std::uint64_t> exchangeEventId)
      : LoggedMessage("cards/requestitem") {
    IsBlocking = true;
    Add("item_id", cardId);
    AddIfGiven("exchange_event_id", exchangeEventId);
  }
};
struct CardsSendRequestedItemMessage : LoggedMessage {
  CardsSendRequestedItemMessage(const std::vector<std::uint64_t>& cardIds, std::int64_t receiverId,
                                std::uint64_t exchangeEventId = 0, std::uint64_t itemRequestId = 0)
      : LoggedMessage("cards/sendrequesteditem") {
    IsBlocking = true;  // a second tap would give away a second card
    AddList("item_ids", cardIds);
    Add("receiver_player_id", receiverId);
    if (itemRequestId != 0) Add("item_request_id", itemRequestId);
    if (exchangeEventId != 0) Add("exchange_event_id", exchangeEventId);
  }
};
struct CardsExchangeDuplicatesMessage : LoggedMessage {
  CardsExchangeDuplicatesMessage(std::int64_t chestId, const std::vector<std::uint64_t>& cardIds)
      : LoggedMessage("cards/exchangeduplicates") {
    IsBlocking = true;
    Add("chest_id", chestId);
    AddList("item_ids", cardIds);
  }
};
struct PlayerGetValidItemsReceiversMessage : Request<"cards/getcardreceivers", Unsigned<"card_id">> {
  using Request::Request;
};
struct GetPlayerUnlockedCollectibleSetsMessage : Request<"cards/getplayerunlockeddecks", Number<"player_id">> {
  using Request::Request;
};

}  // namespace Messages

// Sends the requests about cards. The promises resolve when the answer has been merged; read the result through
// CollectiblesDataProvider. Registered as a service by CollectiblesLogic.
class CollectiblesNetworkModule : public ICustomService {
 public:
  using Answer = Promise<ServerAnswer>;
  using CardIds = std::vector<std::uint64_t>;

  // Results: PlayerCollectibles.
  Answer GetCollectibles(std::int64_t playerId) const;
  Answer GetCollectibles(std::int64_t playerId, std::uint64_t deckId) const;
  // Posts the request to the card chat.
  Answer RequestCollectible(std::uint64_t collectibleId, std::optional<std::uint64_t> exchangeEventId = {}) const;
  // Sends one card: in an exchange event, in answer to a request, or neither.
  Answer SendCollectibles(std::uint64_t collectibleId, std::int64_t playerId,
                          std::optional<std::uint64_t> exchangeEventId = {},
                          std::optional<std::uint64_t> itemRequestId = {}) const;
  Answer SendCollectibles(const CardIds& collectiblesIds, std::int64_t playerId) const;
  // Results: CardItemReceivers and CardItemOwners.
  Answer GetValidItemReceivers(std::uint64_t itemId) const;
  // Results: PlayersCampaignCollectibleSets.
  Answer GetPlayerUnlockedCollectibleSets(std::int64_t playerId) const;

  // Buys a card chest with duplicates, given as card ids and the number of copies.
  void OpenChestWithDuplicates(std::int64_t chestId,
                               const std::vector<std::pair<std::uint64_t, std::int64_t>>& itemsToAmounts,
                               Finished onFinish) const;
};

}  // namespace Zemlo
