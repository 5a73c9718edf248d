#pragma once

#include <memory>
#include <optional>
#include <string>

#include "services/payments/transactions/TransactionDataStorage.h"

namespace Halvik {

class ILogger;
class IOffer;
class ServiceLocator;
struct PlatformProduct;

// Updates the record of a purchase at each of its steps. It also tells whose the purchase is. A missing record is
// logged and never stops a purchase.
class TransactionDataCollector {
 public:
  TransactionDataCollector(std::shared_ptr<ILogger> logger, const ServiceLocator& services, StoreLocalData& localData)
      : _logger(std::move(logger)), _services(services), _storage(localData) {}

  // The platform's dialog is about to open for the product `overrideProductId`.
  void SetTransaction(const IOffer& offer, const std::string& overrideProductId, std::int64_t playerId);
  // The platform's result. `failure` is empty after a payment.
  void UpdateTransactionDataAfterPurchase(const PlatformProduct& product, const std::optional<std::string>& failure);
  // The server's verdict, and then the end of its processing.
  void UpdateTransactionDataAfterVerification(const std::string& transactionId, bool isAccepted);
  void UpdateTransactionDataSummary(const std::string& transactionId, bool isAccepted);

  // Returns true if the purchase is recorded for another player.
  bool IsOfAnotherPlayer(const std::string& transactionId, std::int64_t playerId);
  // The same, if that player can return to the hero. Otherwise it goes to the next one who orders the product.
  bool IsKeptForAnotherPlayer(const std::string& transactionId, std::int64_t playerId);
  void SetHasAccount(std::int64_t playerId, bool hasAccount) { _storage.SetHasAccount(playerId, hasAccount); }

 private:
  std::string MakePurchaseHash(const IOffer& offer) const;
  std::optional<TransactionEventData> FindSaved(const std::string& transactionId);
  void Advance(TransactionEventData& record, TransactionState::Flags step);

  const std::shared_ptr<ILogger> _logger;
  const ServiceLocator& _services;
  TransactionDataStorage _storage;
};

}  // namespace Halvik
