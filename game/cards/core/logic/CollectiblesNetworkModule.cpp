/*
 * Turns calls about cards into messages and passes them to the network client through one helper,
 * SendCardMessage. Callers get a promise even if there is no client, so they can treat that case
 * like a failed request. Opening a chest with duplicates works differently: it first spells out
 * the amounts as repeated ids, and it reports the result through a callback instead of a promise.
 */
#include "game/cards/core/logic/CollectiblesNetworkModule.h"

#include <algorithm>

#include "game/flow/GameServices.h"

namespace Zemlo {

namespace {

template <class TMessage>
Promise<ServerAnswer> SendCardMessage(TMessage message) {
  if (auto* client = GameServices::GetService<INetworkClient>()) return client->Send(std::move(message));
  // Rejecting rather than throwing lets the caller's Catch handler deal with it, such as the one
  // in OpenChestWithDuplicates that reports false.
  return Promise<ServerAnswer>::Rejected(std::make_exception_ptr(CommunicationStoppedException()));
}

}  // namespace

using Answer = CollectiblesNetworkModule::Answer;

Answer CollectiblesNetworkModule::GetCollectibles(std::int64_t playerId) const {
  return SendCardMessage(Messages::CardsGetAllMessage(playerId));
}
Answer CollectiblesNetworkModule::GetCollectibles(std::int64_t playerId, std::uint64_t deckId) const {
  return SendCardMessage(Messages::CardsGetMessage(playerId, deckId));
}
Answer CollectiblesNetworkModule::RequestCollectible(std::uint64_t collectibleId,
                                                     std::optional<std::uint64_t> exchangeEventId) const {
  return SendCardMessage(Messages::CardsRequestItemMessage(collectibleId, exchangeEventId));
}
Answer CollectiblesNetworkModule::SendCollectibles(std::uint64_t collectibleId, std::int64_t playerId,
                                                   std::optional<std::uint64_t> exchangeEventId,
                                                   std::optional<std::uint64_t> itemRequestId) const {
  // The message takes 0 as none and leaves that field out, so an empty optional and an id of 0
  // lead to the same request.
  return SendCardMessage(Messages::CardsSendRequestedItemMessage({collectibleId}, playerId, exchangeEventId.value_or(0),
                                                                 itemRequestId.value_or(0)));
}
Answer CollectiblesNetworkModule::SendCollectibles(const CardIds& collectiblesIds, std::int64_t playerId) const {
  return SendCardMessage(Messages::CardsSendRequestedItemMessage(collectiblesIds, playerId));
}
Answer CollectiblesNetworkModule::GetValidItemReceivers(std::uint64_t itemId) const {
  return SendCardMessage(Messages::PlayerGetValidItemsReceiversMessage(itemId));
}
Answer CollectiblesNetworkModule::GetPlayerUnlockedCollectibleSets(std::int64_t playerId) const {
  return SendCardMessage(Messages::GetPlayerUnlockedCollectibleSetsMessage(playerId));
}

void CollectiblesNetworkModule::OpenChestWithDuplicates(
    std::int64_t chestId, const std::vector<std::pair<std::uint64_t, std::int64_t>>& itemsToAmounts,
    Finished onFinish) const {
  CardIds ids;
  for (const auto& [id, amount] : itemsToAmounts) {
    // Lists an id once per copy: the pairs (7, 2) and (9, 1) become 7, 7, 9. A negative amount
    // counts as 0, because converted to an unsigned size it would ask for a huge number of copies.
    ids.insert(ids.end(), static_cast<std::size_t>(std::max<std::int64_t>(amount, 0)), id);
  }
  const Answer answer = SendCardMessage(Messages::CardsExchangeDuplicatesMessage(chestId, ids));
  // The request has already been sent at this point; without a callback only the report is left
  // out.
  if (!onFinish) return;
  answer.Then([onFinish](ServerAnswer) { onFinish(true); });
  answer.Catch([onFinish] { onFinish(false); });
}

}  // namespace Zemlo
