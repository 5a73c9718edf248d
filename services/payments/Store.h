#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <string>

#include "framework/core/IEventListener.h"
#include "framework/net/ServerAnswer.h"
#include "services/payments/IStoreClient.h"
#include "services/payments/IStoreDelegate.h"
#include "services/payments/platform/EngineStore.h"
#include "services/payments/transactions/StoreLocalData.h"
#include "services/payments/transactions/TransactionDataCollector.h"

namespace Halvik {

// Runs a purchase: announces it to the server, lets the player pay at the platform, has the server verify and credit
// the receipt, and only then confirms the purchase at the platform.
class Store : public IStoreClient, public Tracked, public IEventListener<PaymentStatus> {
 public:
  // Registers a new store as IStoreClient. The delegate must live as long as frames run.
  static void Create(ServiceLocator& services, IStoreDelegate& storeDelegate);
  Store(ServiceLocator& services, IStoreDelegate& storeDelegate);

  void Initialize() override;
  IWeakObservable<>& InitializedEvent() override { return _initializedEvent; }
  const StoreProduct* GetProduct(const std::string& productId) override;
  Promise<PaymentStatusPtr> Buy(std::shared_ptr<const IOffer> offer) override;
  void CheckUnverifiedTransactions() override;
  void ConfirmAllTransactions() override;
  void SetHasAccount(std::int64_t playerId, bool hasAccount) override {
    _transactionDataCollector.SetHasAccount(playerId, hasAccount);
  }
  void RestoreTransactions(std::function<void(bool success)> onRestored) override;

  bool SendVerificationRequest() const override { return _store.SendVerificationRequest; }
  void SetSendVerificationRequest(bool send) override { _store.SendVerificationRequest = send; }
  bool UseFakeBuy() const override { return _useFakeBuy; }
  void SetUseFakeBuy(bool useFakeBuy) override { _useFakeBuy = useFakeBuy; }
  std::string CurrencyCode() const override { return _localData.LastCurrencyCode.Get(); }
  std::string CurrencyParamName() const override { return "shop_currency"; }

  void EndTransaction() { _delegate.OnTransactionEnd(); }
  // Rejects the promise of the running paid purchase, if any. A payment that was made stays pending.
  void AbandonPurchase(const std::string& reason);

  void OnEvent(PaymentStatus& paymentStatus) override;

 private:
  // The paid purchase that a caller of Buy is waiting for. Other purchases may be verified meanwhile.
  struct Purchase {
    Promise<PaymentStatusPtr> Result;
    std::string ProductId;
    bool IsDialogOpen = false;
    std::optional<std::string> TransactionId;  // set once the player has paid
  };

  struct Verification {
    std::string TransactionId;
    std::string Data;
    bool IsAnswered = false;
  };

  void AfterInitialization();
  Money GetPrice(const std::string& formattedPrice) const;
  // Logs that `operation` came too early if it returns false.
  bool RequireInitialized(std::string_view operation) const;
  void OnApplicationQuit();

  Promise<PaymentStatusPtr> FakeBuy(std::shared_ptr<const IOffer> offer);
  Promise<PaymentStatusPtr> PaidBuy(std::shared_ptr<const IOffer> offer);
  bool IsPaidByAnotherPlayer(const std::string& productId);
  Promise<> AddPending(const IOffer& offer);
  void OnStoreDialogClosed(const PlatformProduct& product, const std::optional<std::string>& failure);
  bool IsAwaited(const std::string& transactionId) const;

  void BuyVerification(const PlatformProduct& purchase, const std::string& transactionData);
  void ScheduleVerification();
  void SendVerification();
  void OnVerificationAnswered(ServerAnswer answer);
  void FailVerification();
  void PostponeVerification(const std::string& reason);  // until the next login
  std::string FinishVerification();                      // returns its transaction id
  void OnTransactionResult(const PaymentStatus& paymentStatus);
  void ResolvePurchase(const PaymentStatus& paymentStatus);

  ServiceLocator& _services;
  IStoreDelegate& _delegate;
  const std::shared_ptr<ILogger> _logger;
  mutable StoreLocalData _localData;
  EngineStore _store;
  TransactionDataCollector _transactionDataCollector;
  WeakEvent<> _initializedEvent;

  std::optional<Purchase> _purchase;
  // All verdicts arrive in the same data node, so only the first of these is sent at a time.
  std::deque<Verification> _verifications;
  bool _checkUnverified = false;
  int _failedChecks = 0;  // in a row
  double _nextCheckAt = 0;
  bool _useFakeBuy = false;
};

}  // namespace Halvik
