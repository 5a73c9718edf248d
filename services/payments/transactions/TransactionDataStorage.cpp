#include "services/payments/transactions/TransactionDataStorage.h"

#include <algorithm>

#include "services/payments/transactions/StoreLocalData.h"

namespace Halvik {

namespace {

bool IsNewTransaction(const TransactionEventData& record, TransactionState::Flags previous) {
  return previous == TransactionState::None && record.State == TransactionState::Clicked;
}

bool IsPaid(const TransactionEventData& record, TransactionState::Flags previous) {
  return previous == TransactionState::Clicked && record.State == (previous | TransactionState::Bought);
}

bool IsTransactionCanceled(const TransactionEventData& record, TransactionState::Flags previous) {
  return previous == TransactionState::Clicked && record.State == (previous | TransactionState::Canceled);
}

bool IsTransactionComplete(const TransactionEventData& record) {
  return (record.State & TransactionState::Complete) != 0;
}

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

void TransactionDataStorage::RemoveOrder(const std::string& productId) {
  _localData.OrderedTransactionsData.Modify([&](std::vector<TransactionEventData>& ordered) {
    std::erase_if(ordered, [&](const auto& record) { return record.StoreProductId == productId; });
  });
}

void TransactionDataStorage::ForgetBuyer(std::int64_t playerId) {
  const auto forget = [playerId](std::vector<TransactionEventData>& records) {
    for (TransactionEventData& record : records)
      if (record.PlayerId == playerId) record.PlayerId = 0;
  };
  _localData.OrderedTransactionsData.Modify(forget);
  _localData.SavedTransactionsData.Modify(forget);
}

void TransactionDataStorage::SaveTransactionProgress(const TransactionEventData& record,
                                                     TransactionState::Flags previousState) {
  if (IsNewTransaction(record, previousState)) {
    _localData.OrderedTransactionsData.Modify([&](auto& ordered) { ordered.push_back(record); });
    return;
  }
  const bool isCanceled = IsTransactionCanceled(record, previousState);
  if (isCanceled || IsPaid(record, previousState)) RemoveOrder(record.StoreProductId);
  if (isCanceled) return;
  _localData.SavedTransactionsData.Modify([&](std::vector<TransactionEventData>& saved) {
    std::erase_if(saved, [&](const auto& other) { return other.TransactionId == record.TransactionId; });
    if (!IsTransactionComplete(record)) saved.push_back(record);
  });
}

}  // namespace Halvik
