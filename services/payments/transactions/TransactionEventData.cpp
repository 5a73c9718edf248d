/*
 * Lists the fields of a purchase record by name for the engine's type description, pairing each
 * name with the struct member that holds its value.
 */
#include "services/payments/transactions/TransactionEventData.h"

#include "engine/base/Type.h"

namespace Halvik {

TYPE(TransactionEventData, void) {
  Member("EventName", &TransactionEventData::EventName);
  Member("BoughtId", &TransactionEventData::BoughtId);
  Member("OfferId", &TransactionEventData::OfferId);
  Member("OfferName", &TransactionEventData::OfferName);
  Member("OfferPrice", &TransactionEventData::OfferPrice);
  Member("OfferType", &TransactionEventData::OfferType);
  Member("OfferGraphicAssetId", &TransactionEventData::OfferGraphicAssetId);
  Member("LocalPrice", &TransactionEventData::LocalPrice);
  Member("LocalCurrency", &TransactionEventData::LocalCurrency);
  Member("TransactionId", &TransactionEventData::TransactionId);
  Member("Status", &TransactionEventData::Status);
  Member("StoreMessage", &TransactionEventData::StoreMessage);
  Member("SubId", &TransactionEventData::SubId);
  Member("StoreProductId", &TransactionEventData::StoreProductId);
  // Several flags share this one number: Clicked with Bought is 2 | 8 = 10. Renumbering a flag
  // would change the meaning of records that are already stored.
  Member("State", &TransactionEventData::State);
  Member("PlayerId", &TransactionEventData::PlayerId);
}

}  // namespace Halvik
