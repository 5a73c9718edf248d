#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/TestDialog.h"
#include "platform/store/PendingPurchases.h"
#include "services/payments/platform/IPurchasing.h"

namespace Halvik {

class ServiceLocator;

// Stands in for the phone's app store. It sells the products of the settings asset "platform/AppStore" for no money,
// and keeps each purchase on disk until it is confirmed. Every answer comes in a later frame.
class LocalAppStore : public IPurchasing, public IStoreController, public IAppleExtensions, public Tracked {
 public:
  using Dialog = std::function<decltype(TestDialog::Show)>;

  explicit LocalAppStore(const ServiceLocator& services, Dialog dialog = &TestDialog::Show);

  void Initialize(std::weak_ptr<IStoreListener> listener, std::vector<ProductDefinition> products) override;

  const std::vector<PlatformProduct>& Products() const override { return _products; }
  void InitiatePurchase(const std::string& productId) override;
  void ConfirmPendingPurchase(const std::string& transactionId) override { _pending.Remove(transactionId); }

  std::string AppReceipt() const override;
  void RestoreTransactions(std::function<void(bool, const std::string&)> onFinished) override;
  void RefreshAppReceipt(std::function<void()> onSuccess, std::function<void(const std::string&)> onError) override;

 private:
  void Connect(const std::vector<ProductDefinition>& definitions);
  void AskPlayer(const std::string& productId);
  void OnAnswer(const PlatformProduct& product, const TestDialog::Answer& answer);
  void Deliver(const PendingPurchase& purchase);
  void DeliverAll();
  void Fail(const PlatformProduct& product, PurchaseFailureReason reason, const std::string& message);
  void InNextFrame(std::function<void()> action);

  const ServiceLocator& _services;
  const Dialog _dialog;
  PendingPurchases _pending;
  std::weak_ptr<IStoreListener> _listener;
  std::vector<PlatformProduct> _products;
};

}  // namespace Halvik
