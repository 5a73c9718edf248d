/*
 * Maps the player's card requests and shipments, and the times at which chests can be bought with
 * duplicates again, from short data names to fields. The two root members attach the whole maps to
 * the data root.
 */
#include "game/cards/core/model/CardTrades.h"

#include "framework/data/RootMembers.h"

namespace Zemlo {

// Request has to keep the value 0, since UnknownIsZero falls back to that.
ENUM(ItemExchangeActionType, Request, SendRequest, Send, SendGolden, RequestGolden).UnknownIsZero();

// The default name, ItemExchangeActionType, would clash with the enum.
TYPE_AS(ItemExchangeActionTable, ItemExchangeAction, Bridge) {
  // Key is not listed as a member because it is set through SetKey.
  Member("id", &ItemExchangeAction::ItemId);
  Member("sc", &ItemExchangeAction::Quantity);
  Member("d", &ItemExchangeAction::ActionTimestamp);
  Member("ex_id", &ItemExchangeAction::ExchangeEventId);
  Member("t", &ItemExchangeAction::Type);
  Member("p", &ItemExchangeAction::PlayerId);
}
TYPE(DuplicatesExchange, Bridge) {
  Member("id", &DuplicatesExchange::ChestId);
  Member("next", &DuplicatesExchange::NextOpenTimestamp);
}

static const Data::RootMember<PlayerItemExchangeActions> ExchangeActionsMember("player_item_requests");
static const Data::RootMember<PlayerDuplicatesExchanges> DuplicatesExchangesMember("player_exchange_duplicates");

}  // namespace Zemlo
