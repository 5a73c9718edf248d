#pragma once

#include <optional>
#include <string>
#include <vector>

#include "services/payments/transactions/TransactionEventData.h"

namespace Halvik {

class StoreLocalData;

// Keeps a record in memory while the platform's dialog is open, and on the device from the payment until the server has
// accepted it.
class TransactionDataStorage {
 public:
  explicit TransactionDataStorage(StoreLocalData& localData) : _localData(localData) {}

  std::optional<TransactionEventData> TryGetWithOfferId(const std::string& productId) const;      // in memory
  std::optional<TransactionEventData> TryGetWithTransactionId(const std::string& transactionId);  // on the device
  void RemoveVolatileData(const std::string& productId, std::uint32_t subId);
  // Changes whose the unfinished purchases of a product are.
  void HandOver(const std::string& productId, std::int64_t playerId);
  // Stores, moves or drops the record, according to its change of state.
  void SaveTransactionProgress(const TransactionEventData& record, TransactionState::Flags previousState);

 private:
  StoreLocalData& _localData;
  std::vector<TransactionEventData> _volatileData;
};

}  // namespace Halvik
