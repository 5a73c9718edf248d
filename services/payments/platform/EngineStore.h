#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "services/payments/network/PaymentStatus.h"
#include "services/payments/platform/EngineStoreListener.h"

namespace Halvik {

class IAnalyticsService;
class ILogger;
class StoreLocalData;

// The only user of the platform's store. It keeps every purchase pending there until the server has accepted it, so a
// purchase that is interrupted at any point is delivered again. It never talks to the server itself.
class EngineStore : public Tracked {
 public:
  // All are required.
  struct Handlers {
    std::function<void()> OnTransactionStart;
    std::function<void()> OnTransactionEnd;
    // `data` is what the server needs to verify the purchase.
    std::function<void(const PlatformProduct& purchase, const std::string& data)> BuyVerification;
    // Also called for a purchase that is delivered again. `failure` is empty after a payment.
    std::function<void(const PlatformProduct& product, const std::optional<std::string>& failure)> OnStoreDialogClosed;
    std::function<void()> OnPaymentDeclined;
    std::function<void(const PlatformProduct& purchase)> OnCantVerifyTransaction;
    // The server has accepted the purchase, and the platform forgets it after this call.
    std::function<void(const PlatformProduct& purchase, const ConfirmedTransaction& transaction)> OnCredited;
  };

  // `analytics` may be null.
  EngineStore(const std::shared_ptr<ILogger>& logger, IAnalyticsService* analytics, StoreLocalData& localData);

  // With `sendBuyEventsAfterConfirmation`, analytics events wait until all purchases of a verdict are confirmed.
  void Initialize(std::vector<ProductDefinition> productDefinitions, Handlers handlers,
                  bool sendBuyEventsAfterConfirmation);
  bool IsInitialized() const { return _isInitialized; }
  // Returns false, and never runs the action, if the store is already initialized.
  bool SubscribeForInitialization(std::function<void()> action);
  void Shutdown();

  std::vector<StoreProduct>& Products() { return _storeProducts; }
  // Fills in missing price data from the platform first. Returns null for an unknown id.
  const StoreProduct* GetProduct(const std::string& productId);

  // The purchases that the platform keeps until the server has accepted them.
  const std::vector<PlatformProduct>& NotConfirmedTransactions() const { return _notConfirmedTransactions; }
  // Returns false if no purchase was started.
  bool Buy(const std::string& productId);
  // The server's verdict.
  void OnTransactionSuccess(const PaymentStatus::Transactions& confirmedTransactions);
  void OnTransactionFails();

  void CheckUnverifiedTransactions();
  void ConfirmAllTransactions();
  // These two work only on iOS, and never call back elsewhere.
  void RestoreTransactions(std::function<void(bool success)> onRestored);
  void RestoreTransactionData(std::function<void(const std::string& error)> errorCallback);

  bool CanProcessPurchases = false;  // until then, purchases wait for CheckUnverifiedTransactions
  bool SendVerificationRequest = true;

 private:
  void OnInitialized();
  void PrepareProducts();
  const PlatformProduct* FindPlatformProduct(const std::string& id) const;

  void ProcessPurchase(const PlatformProduct& purchase);
  void OnPurchaseFailed(const PlatformProduct& product, const PurchaseFailure& failure);
  // Returns true if the purchase was handed over for verification.
  bool Validate(const PlatformProduct& purchase);
  std::string GetTransactionData(const PlatformProduct& purchase) const;  // empty if there is none
  // Returns the purchase if this call is the one that ended it.
  std::optional<PlatformProduct> Confirm(const ConfirmedTransaction& transaction);
  void SendPurchaseEvent(const PlatformProduct& purchase);
  void OnBuyFinished();
  void RetryAfter(float seconds, std::function<void()> action);

  const std::shared_ptr<EngineStoreListener> _listener = std::make_shared<EngineStoreListener>();
  const std::shared_ptr<ILogger> _logger;
  IAnalyticsService* const _analytics;
  StoreLocalData& _localData;
  Handlers _handlers;
  std::vector<std::function<void()>> _onInitializedOnce;
  std::vector<StoreProduct> _storeProducts;
  std::vector<PlatformProduct> _notConfirmedTransactions;
  bool _sendBuyEventsAfterConfirmation = false;
  bool _isInitialized = false;
};

}  // namespace Halvik
