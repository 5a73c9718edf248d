#pragma once

#include "engine/base/Promise.h"
#include "services/payments/IOffer.h"
#include "services/payments/StoreSettings.h"
#include "services/payments/network/IStorePayments.h"

namespace Halvik {

// The game's side of the store.
class IStoreDelegate {
 public:
  virtual ~IStoreDelegate() = default;

  virtual const StoreSettings& Settings() = 0;
  virtual IStorePayments* GetDataRoot() = 0;  // null if the game has no data
  virtual std::int64_t PlayerId() = 0;        // who buys; 0 if unknown

  // The game shows that a payment is in progress between these two calls. They do not always come in pairs.
  virtual void OnTransactionStart() = 0;
  virtual void OnTransactionEnd() = 0;
  // A bought product has no receipt that the server could verify.
  virtual void OnCannotVerifyTransaction() = 0;
  // The player's payment was declined, so nothing was bought.
  virtual void OnPaymentDeclined() = 0;
  // The player can't buy a product, because another one on this device has paid for it and not received it yet.
  virtual void OnPaidByAnotherPlayer() = 0;
  // The server has credited a purchase. The platform forgets it after this call.
  virtual void OnCredited(const std::string& transactionId, std::int32_t offerId) = 0;
  // Called for every verdict that the server sends.
  virtual void OnPaymentStatus(const PaymentStatus& status) = 0;

  // Asks the server to grant the offer without a payment. The promise must resolve.
  virtual Promise<PaymentStatusPtr> SendFakeBuyRequest(const IOffer& offer) = 0;
  virtual Promise<PaymentStatusPtr> ClaimFreeOffer(const IOffer& offer) = 0;
};

}  // namespace Halvik
