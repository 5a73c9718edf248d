/*
 * Keeps purchase records in two lists on the device: orders by product id, and paid purchases by
 * transaction id. SaveTransactionProgress compares a record's old and new state to decide whether
 * to add, move, replace or drop it. Lookups return copies, so a change counts only once it is
 * saved. A third list, of players without an account, decides whose saved purchases may change
 * owner.
 */
#include "services/payments/transactions/TransactionDataStorage.h"

#include <algorithm>

#include "services/payments/transactions/StoreLocalData.h"

namespace Halvik {

namespace {

bool IsNewTransaction(const TransactionEventData& record, TransactionState::Flags previous) {
  return previous == TransactionState::None && record.State == TransactionState::Clicked;
}

// Matches only the direct step from Clicked to Clicked plus Bought. With any other flag set, the
// order is not removed.
bool IsPaid(const TransactionEventData& record, TransactionState::Flags previous) {
  return previous == TransactionState::Clicked && record.State == (previous | TransactionState::Bought);
}

bool IsTransactionCanceled(const TransactionEventData& record, TransactionState::Flags previous) {
  return previous == TransactionState::Clicked && record.State == (previous | TransactionState::Canceled);
}

// Tests the single flag, because the flags of earlier steps are still set beside it.
bool IsTransactionComplete(const TransactionEventData& record) {
  return (record.State & TransactionState::Complete) != 0;
}

// Returns a copy of the first match, which stays valid when the list is modified later. `key`
// selects the field to compare.
std::optional<TransactionEventData> Find(LocalDataSetting<std::vector<TransactionEventData>>& records,
                                         std::string TransactionEventData::* key, const std::string& value) {
  const auto found = std::ranges::find(records.Get(), value, key);
  return found == records.Get().end() ? std::nullopt : std::optional(*found);
}

}  // namespace

std::optional<TransactionEventData> TransactionDataStorage::TryGetWithOfferId(const std::string& productId) {
  return Find(_localData.OrderedTransactionsData, &TransactionEventData::StoreProductId, productId);
}

std::optional<TransactionEventData> TransactionDataStorage::TryGetWithTransactionId(const std::string& transactionId) {
  return Find(_localData.SavedTransactionsData, &TransactionEventData::TransactionId, transactionId);
}

// Removes every order of the product, and changes nothing if there is none.
void TransactionDataStorage::RemoveOrder(const std::string& productId) {
  _localData.OrderedTransactionsData.Modify([&](std::vector<TransactionEventData>& ordered) {
    std::erase_if(ordered, [&](const auto& record) { return record.StoreProductId == productId; });
  });
}

void TransactionDataStorage::HandOver(const std::string& productId, std::int64_t playerId) {
  _localData.SavedTransactionsData.Modify([&](std::vector<TransactionEventData>& saved) {
    for (TransactionEventData& record : saved)
      if (record.StoreProductId == productId && !HasAccount(record.PlayerId)) record.PlayerId = playerId;
  });
}

// Only players known to lack an account are listed, so an unlisted id counts as having one. 0 is
// no player and never has one.
bool TransactionDataStorage::HasAccount(std::int64_t playerId) {
  return playerId != 0 && std::ranges::count(_localData.PlayersWithoutAccount.Get(), playerId) == 0;
}

void TransactionDataStorage::SetHasAccount(std::int64_t playerId, bool hasAccount) {
  // Without this check, a repeated call would list the player twice. It also keeps 0 out of the
  // list.
  if (HasAccount(playerId) == hasAccount) return;
  _localData.PlayersWithoutAccount.Modify([&](std::vector<std::int64_t>& players) {
    if (hasAccount) {
      std::erase(players, playerId);
    } else {
      players.push_back(playerId);
    }
  });
}

void TransactionDataStorage::SaveTransactionProgress(const TransactionEventData& record,
                                                     TransactionState::Flags previousState) {
  // A new order has no transaction id from the platform yet, so it goes only to the ordered list.
  if (IsNewTransaction(record, previousState)) {
    _localData.OrderedTransactionsData.Modify([&](auto& ordered) { ordered.push_back(record); });
    return;
  }
  const bool isCanceled = IsTransactionCanceled(record, previousState);
  // Payment and cancellation both end the wait for the platform, so the order goes. Later steps
  // leave the orders alone, as a new one for the same product may be waiting.
  if (isCanceled || IsPaid(record, previousState)) RemoveOrder(record.StoreProductId);
  if (isCanceled) return;
  _localData.SavedTransactionsData.Modify([&](std::vector<TransactionEventData>& saved) {
    // The old version is erased first, so each transaction id has one record. When T1 goes from
    // paid to verified, its paid version is replaced. When it is complete, nothing is added back.
    std::erase_if(saved, [&](const auto& other) { return other.TransactionId == record.TransactionId; });
    if (!IsTransactionComplete(record)) saved.push_back(record);
  });
}

}  // namespace Halvik
