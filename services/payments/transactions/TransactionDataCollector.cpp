/*
 * Follows a purchase from the click to the end of its processing by updating one stored record.
 * SetTransaction creates the record under its product id, and the platform's result adds the
 * transaction id, by which the later steps find it. Each step changes a copy, and Advance adds the
 * step's flag and hands the copy to the storage. The two ownership checks read the same saved
 * records.
 */
#include "services/payments/transactions/TransactionDataCollector.h"

#include "engine/app/DeviceFacts.h"
#include "engine/base/Format.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/util/Crypto.h"
#include "services/payments/IOffer.h"
#include "services/payments/platform/IPurchasing.h"

namespace Halvik {

void TransactionDataCollector::SetTransaction(const IOffer& offer, const std::string& overrideProductId,
                                              std::int64_t playerId) {
  // Only one order per product may wait, because the platform's result is matched to an order by
  // product id alone.
  if (_storage.TryGetWithOfferId(overrideProductId)) {
    _logger->Info(Format("Had to remove volatile transaction data to avoid any ambiguities. ProductId: {0}, SubId: {1}",
                         overrideProductId, offer.SubId()));
    _storage.RemoveOrder(overrideProductId);
  }
  // Saved purchases of this product whose player has no account now pass to the player who orders
  // it. This is done first, so that they already have their new owner if the platform answers with
  // one of them.
  _storage.HandOver(overrideProductId, playerId);
  TransactionEventData record{.EventName = "product_buy",
                              .BoughtId = MakePurchaseHash(offer),
                              .OfferId = std::to_string(offer.Id()),
                              .OfferName = offer.Name(),
                              .OfferPrice = std::to_string(offer.Price()),
                              .OfferType = offer.Type(),
                              .OfferGraphicAssetId = offer.GraphicAssetId(),
                              .SubId = offer.SubId(),
                              .StoreProductId = overrideProductId,
                              .PlayerId = playerId};
  Advance(record, TransactionState::Clicked);
}

void TransactionDataCollector::UpdateTransactionDataAfterPurchase(const PlatformProduct& product,
                                                                  const std::optional<std::string>& failure) {
  // The order may be one that the platform has answered with an earlier purchase.
  const bool isKnown = !failure && _storage.TryGetWithTransactionId(product.TransactionId);
  std::optional<TransactionEventData> record = isKnown ? std::nullopt : _storage.TryGetWithOfferId(product.Id());
  if (!record) {  // delivered again after a restart
    _logger->Info(
        Format("Tired to send purchase event, but {0} was not initialized, aborting. Status: {1}, message: {2}",
               "TransactionEventData", !failure, failure.value_or("")));
    return;
  }
  record->EventName = "payment";
  record->LocalPrice = product.LocalizedPrice.ToShortString();
  record->LocalCurrency = product.IsoCurrencyCode;
  // From here on the record is found by this id, no longer by the product.
  record->TransactionId = product.TransactionId;
  record->StoreMessage = failure;
  record->Status = failure ? "rejected" : "auth";
  record->OfferGraphicAssetId = 0;
  // Bought moves the record from the ordered list to the saved one, while Canceled just removes
  // the order.
  Advance(*record, failure ? TransactionState::Canceled : TransactionState::Bought);
}

// Needs a record that was saved as paid. Without one, FindSaved logs and nothing changes.
void TransactionDataCollector::UpdateTransactionDataAfterVerification(const std::string& transactionId,
                                                                      bool isAccepted) {
  std::optional<TransactionEventData> record = FindSaved(transactionId);
  if (!record) return;
  record->EventName = "payment_verify";
  record->Status = isAccepted ? "ok" : "error";
  record->StoreMessage.reset();
  Advance(*record, isAccepted ? TransactionState::Verified : TransactionState::Rejected);
}

// Call this after the verdict has been recorded. Complete removes the record from the saved list,
// so later lookups of this id find nothing.
void TransactionDataCollector::UpdateTransactionDataSummary(const std::string& transactionId, bool isAccepted) {
  std::optional<TransactionEventData> record = FindSaved(transactionId);
  if (!record) return;
  record->EventName = "payment";
  record->Status = isAccepted ? "accepted" : "rejected";
  Advance(*record, isAccepted ? TransactionState::Complete : TransactionState::Failed);
}

bool TransactionDataCollector::IsOfAnotherPlayer(const std::string& transactionId, std::int64_t playerId) {
  const std::optional<TransactionEventData> record = _storage.TryGetWithTransactionId(transactionId);
  // Player 0 counts as no owner. With a record for player 7, player 9 gets true and player 7
  // false. With a record for player 0, or with none, the result is false.
  return record && record->PlayerId != 0 && record->PlayerId != playerId;
}

bool TransactionDataCollector::IsKeptForAnotherPlayer(const std::string& transactionId, std::int64_t playerId) {
  const std::optional<TransactionEventData> record = _storage.TryGetWithTransactionId(transactionId);
  // No test for 0 is needed, because HasAccount(0) is false. If player 7 is listed as having no
  // account, player 9 gets false here but true from IsOfAnotherPlayer.
  return record && record->PlayerId != playerId && _storage.HasAccount(record->PlayerId);
}

// Hashes the device id, offer id and time in seconds, joined without separators: "ab", 12 and
// 1700000000 give the text "ab121700000000". The time tells repeated orders of one offer apart.
std::string TransactionDataCollector::MakePurchaseHash(const IOffer& offer) const {
  std::string deviceId = _services.DeviceInfo->DeviceId();
  if (deviceId.empty()) {
    _logger->Warning("cannot get device id, generating...");
    deviceId = DeviceFacts::Get().UniqueId;
  }
  std::int64_t now = _services.UnixTimeProvider->GetUnixTimeSeconds();
  // 0 means that the service has no time yet, so a local provider is asked instead.
  if (now == 0) {
    _logger->Warning("cannot get timestamp, generating...");
    now = UnixTimeProvider().GetUnixTimeSeconds();
  }
  return Crypto::GenerateMd5(Format("{0}{1}{2}", deviceId, offer.Id(), now));
}

std::optional<TransactionEventData> TransactionDataCollector::FindSaved(const std::string& transactionId) {
  std::optional<TransactionEventData> record = _storage.TryGetWithTransactionId(transactionId);
  if (!record) {
    _logger->Info(
        "Tired to send transaction verification event, butTransactionEventData was not initialized, aborting");
  }
  return record;
}

// Flags are added and never cleared, so the state holds all steps so far. The storage also needs
// the previous state, because it recognizes a step by comparing the two.
void TransactionDataCollector::Advance(TransactionEventData& record, TransactionState::Flags step) {
  const TransactionState::Flags previous = record.State;
  record.State |= step;
  _storage.SaveTransactionProgress(record, previous);
}

}  // namespace Halvik
