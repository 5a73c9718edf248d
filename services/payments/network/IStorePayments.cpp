/*
 * Registers the two payment nodes under their names in the data root and reads them from there,
 * giving null when the root or the node is missing.
 */
#include "services/payments/network/IStorePayments.h"

#include "framework/data/DataAccess.h"

namespace Halvik {

static const Data::RootMember<PaymentStatus> PaymentStatusMember("payment_status");
static const Data::RootMember<AddPendingPayment> AddPendingPaymentMember("add_pending_payment");

bool AddPendingPayment::UpdateInternal(Bridge& other, bool) {
  // Requires `other` to be an AddPendingPayment, as the cast is unchecked. The result is true even
  // if the number stays the same.
  _value = static_cast<AddPendingPayment&>(other)._value;
  return true;
}

PaymentStatus* RootPayments::PaymentStatus() {
  return _root ? _root->Get<Halvik::PaymentStatus>().get() : nullptr;
}

AddPendingPayment* RootPayments::AddPendingPayment() {
  return _root ? _root->Get<Halvik::AddPendingPayment>().get() : nullptr;
}

}  // namespace Halvik
