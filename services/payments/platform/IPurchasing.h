#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/ICustomService.h"
#include "services/payments/StoreProduct.h"

// The phone's app store. All calls and callbacks are on the main thread.

namespace Halvik {

struct ProductDefinition {
  std::string Id;
  ProductType Type = ProductType::Consumable;
};

struct PlatformProduct {
  ProductDefinition Definition;
  std::string Title;
  std::string Description;
  Money LocalizedPrice;
  std::string LocalizedPriceText;
  std::string IsoCurrencyCode;
  // Set only where the product stands for a purchase.
  std::string TransactionId;
  std::string Receipt;  // never log it

  const std::string& Id() const { return Definition.Id; }
};

enum class InitializationFailureReason { PurchasingUnavailable, NoProductsAvailable, AppNotKnown };

enum class PurchaseFailureReason {
  PurchasingUnavailable,
  ProductUnavailable,
  SignatureInvalid,
  UserCancelled,
  PaymentDeclined,
  DuplicateTransaction,  // an earlier purchase of the product is still pending
  Unknown,
};

struct PurchaseFailure {
  PurchaseFailureReason Reason = PurchaseFailureReason::Unknown;
  std::string Message;
};

class IStoreController {
 public:
  virtual ~IStoreController() = default;
  virtual const std::vector<PlatformProduct>& Products() const = 0;
  // Answered by exactly one ProcessPurchase or OnPurchaseFailed.
  virtual void InitiatePurchase(const std::string& productId) = 0;
  // Ends a purchase for good. Does nothing if it is not pending.
  virtual void ConfirmPendingPurchase(const std::string& transactionId) = 0;
};

// What only the iOS store offers.
class IAppleExtensions {
 public:
  virtual ~IAppleExtensions() = default;
  virtual std::string AppReceipt() const = 0;  // covers all pending purchases
  virtual void RestoreTransactions(std::function<void(bool success, const std::string& error)> onFinished) = 0;
  virtual void RefreshAppReceipt(std::function<void()> onSuccess, std::function<void(const std::string&)> onError) = 0;
};

class IStoreListener {
 public:
  virtual ~IStoreListener() = default;
  // Both objects live as long as the IPurchasing service. `extensions` is null except on iOS.
  virtual void OnInitialized(IStoreController& controller, IAppleExtensions* extensions) = 0;
  virtual void OnInitializeFailed(InitializationFailureReason reason, const std::string& message) = 0;
  // The player has paid. The purchase stays pending, and is delivered again after every initialization, until it is
  // confirmed.
  virtual void ProcessPurchase(const PlatformProduct& purchase) = 0;
  virtual void OnPurchaseFailed(const PlatformProduct& product, const PurchaseFailure& failure) = 0;
};

class IPurchasing : public ICustomService {
 public:
  // Answers in a later frame.
  virtual void Initialize(std::weak_ptr<IStoreListener> listener, std::vector<ProductDefinition> products) = 0;
};

}  // namespace Halvik
