#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/Promise.h"
#include "framework/core/ICustomService.h"
#include "framework/core/WeakEvent.h"
#include "services/payments/IOffer.h"
#include "services/payments/StoreProduct.h"
#include "services/payments/network/PaymentStatus.h"

namespace Halvik {

// Sells paid offers through the platform's store. Main thread only.
class IStoreClient : public ICustomService {
 public:
  // Connects to the platform's store, which then delivers the purchases that earlier runs left unconfirmed.
  virtual void Initialize() = 0;
  // Raised once, when the products and their prices are known.
  virtual IWeakObservable<>& InitializedEvent() = 0;
  // Takes the id as an offer names it. Returns null before initialization and for an unknown product.
  virtual const StoreProduct* GetProduct(const std::string& productId) = 0;

  // Resolves with the server's verdict, which may be a refusal: check IsOk. Rejects if there is no verdict, because the
  // purchase could not start, was cancelled or could not be verified yet. One paid purchase runs at a time.
  virtual Promise<PaymentStatusPtr> Buy(std::shared_ptr<const IOffer> offer) = 0;

  // Verifies the purchases that are still unconfirmed again. Has an effect only once per run.
  virtual void CheckUnverifiedTransactions() = 0;
  // Confirms all purchases at the platform without asking the server, so unverified ones are never credited.
  virtual void ConfirmAllTransactions() = 0;
  // Call it whenever it may have changed. Without an account, a player can't return after another one has played, and
  // leaves unconfirmed purchases to the next one who orders the same products.
  virtual void SetHasAccount(std::int64_t playerId, bool hasAccount) = 0;
  // Only on iOS and after initialization; otherwise `onRestored` is never called.
  virtual void RestoreTransactions(std::function<void(bool success)> onRestored) = 0;

  // For developers: when false, purchases are left pending without being verified.
  virtual bool SendVerificationRequest() const = 0;
  virtual void SetSendVerificationRequest(bool send) = 0;
  // When true, the server grants offers without a payment. The default in development and public test builds.
  virtual bool UseFakeBuy() const = 0;
  virtual void SetUseFakeBuy(bool useFakeBuy) = 0;

  // The last currency code that the platform reported; empty if there is none yet.
  virtual std::string CurrencyCode() const = 0;
  // The name of the request parameter that carries the currency code.
  virtual std::string CurrencyParamName() const = 0;
};

}  // namespace Halvik
