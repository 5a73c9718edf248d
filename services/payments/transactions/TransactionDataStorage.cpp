#include "services/payments/transactions/TransactionDataStorage.h"

#include <algorithm>

#include "services/payments/transactions/StoreLocalData.h"

namespace Halvik {

namespace {

bool IsNewTransaction(const TransactionEventData& record, TransactionState::Flags previous) {
  return previous == TransactionState::None && record.State == TransactionState::Clicked;
}

bool ShouldMoveFromVolatileToLocal(const TransactionEventData& record, TransactionState::Flags previous) {
  return previous == TransactionState::Clicked && record.State == (previous | TransactionState::Bought);
}

bool IsTransactionCanceled(const TransactionEventData& record, TransactionState::Flags previous) {
  return previous == TransactionState::Clicked && record.State == (previous | TransactionState::Canceled);
}

bool IsTransactionComplete(const TransactionEventData& record) {
  return (record.State & TransactionState::Complete) != 0;
}

}  // namespace

std::optional<TransactionEventData> TransactionDataStorage::TryGetWithOfferId(const std::string& productId) const {
  const auto found = std::ranges::find(_volatileData, productId, &TransactionEventData::StoreProductId);
  return found == _volatileData.end() ? std::nullopt : std::optional(*found);
}

std::optional<TransactionEventData> TransactionDataStorage::TryGetWithTransactionId(const std::string& transactionId) {
  const auto& saved = _localData.SavedTransactionsData.Get();
  const auto found = std::ranges::find(saved, transactionId, &TransactionEventData::TransactionId);
  return found == saved.end() ? std::nullopt : std::optional(*found);
}

void TransactionDataStorage::RemoveVolatileData(const std::string& productId, std::uint32_t subId) {
  std::erase_if(_volatileData,
                [&](const auto& record) { return record.StoreProductId == productId && record.SubId == subId; });
}

void TransactionDataStorage::HandOver(const std::string& productId, std::int64_t playerId) {
  _localData.SavedTransactionsData.Modify([&](std::vector<TransactionEventData>& saved) {
    for (TransactionEventData& record : saved) {
      if (record.StoreProductId == productId) record.PlayerId = playerId;
    }
  });
}

void TransactionDataStorage::SaveTransactionProgress(const TransactionEventData& record,
                                                     TransactionState::Flags previousState) {
  if (IsNewTransaction(record, previousState)) {
    _volatileData.push_back(record);
    return;
  }
  const bool isCanceled = IsTransactionCanceled(record, previousState);
  if (isCanceled || ShouldMoveFromVolatileToLocal(record, previousState)) {
    RemoveVolatileData(record.StoreProductId, record.SubId);
  }
  if (isCanceled) return;
  _localData.SavedTransactionsData.Modify([&](std::vector<TransactionEventData>& saved) {
    std::erase_if(saved, [&](const auto& other) { return other.TransactionId == record.TransactionId; });
    if (!IsTransactionComplete(record)) saved.push_back(record);
  });
}

}  // namespace Halvik
