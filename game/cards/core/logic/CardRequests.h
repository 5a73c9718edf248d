#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/net/Request.h"

// The answers update the live data. Read them through CollectiblesDataProvider.

namespace Zemlo::Messages {

// Answered with PlayerCollectibles, as the next one.
struct CardsGetAllMessage : Request<"cards/getall", Number<"player_id">> {
  using Request::Request;
};
struct CardsGetMessage : Request<"cards/getdeck", Number<"player_id">, Unsigned<"deck_id">> {
  using Request::Request;
};
// Posts the wish for a card to the card chat.
struct CardsRequestItemMessage : LoggedMessage {
  explicit CardsRequestItemMessage(std::uint64_t cardId, std::optional<std::uint64_t> exchangeEventId = {})
      : LoggedMessage("cards/requestitem") {
    IsBlocking = true;
    Add("item_id", cardId);
    AddIfGiven("exchange_event_id", exchangeEventId);
  }
};
// Gives cards away: in an exchange event, in answer to a request (0: neither), or freely.
struct CardsSendRequestedItemMessage : LoggedMessage {
  CardsSendRequestedItemMessage(std::uint64_t cardId, std::int64_t receiverId, std::uint64_t exchangeEventId = 0,
                                std::uint64_t itemRequestId = 0)
      : CardsSendRequestedItemMessage(std::vector{cardId}, receiverId, exchangeEventId, itemRequestId) {}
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
// Buys a card chest with duplicates. The id of a card is repeated for each copy.
struct CardsExchangeDuplicatesMessage : LoggedMessage {
  CardsExchangeDuplicatesMessage(std::int64_t chestId, const std::vector<std::uint64_t>& cardIds)
      : LoggedMessage("cards/exchangeduplicates") {
    IsBlocking = true;
    Add("chest_id", chestId);
    AddList("item_ids", cardIds);
  }
};
// Answered with CardItemReceivers and CardItemOwners.
struct PlayerGetValidItemsReceiversMessage : Request<"cards/getcardreceivers", Unsigned<"card_id">> {
  using Request::Request;
};
// Answered with PlayersCampaignCollectibleSets.
struct GetPlayerUnlockedCollectibleSetsMessage : Request<"cards/getplayerunlockeddecks", Number<"player_id">> {
  using Request::Request;
};

}  // namespace Zemlo::Messages
