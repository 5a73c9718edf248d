#pragma once

#include <optional>
#include <string>

#include "services/payments/transactions/TransactionEventData.h"

namespace Halvik {

class StoreLocalData;

// Keeps a record on the device from the order until the platform reports that nothing was paid, or until the server has
// accepted the payment. A payment that is reported in a later run is thus known to be its buyer's.
class TransactionDataStorage {
 public:
  explicit TransactionDataStorage(StoreLocalData& localData) : _localData(localData) {}

  std::optional<TransactionEventData> TryGetWithOfferId(const std::string& productId);            // ordered
  std::optional<TransactionEventData> TryGetWithTransactionId(const std::string& transactionId);  // paid
  void RemoveOrder(const std::string& productId);
  // Gives the paid purchases of a product to the player, except those whose buyers can return to their heroes.
  void HandOver(const std::string& productId, std::int64_t playerId);
  bool HasAccount(std::int64_t playerId);  // also true for players who have not played since an earlier version
  void SetHasAccount(std::int64_t playerId, bool hasAccount);
  // Stores, moves or drops the record, according to its change of state.
  void SaveTransactionProgress(const TransactionEventData& record, TransactionState::Flags previousState);

 private:
  StoreLocalData& _localData;
};

}  // namespace Halvik
