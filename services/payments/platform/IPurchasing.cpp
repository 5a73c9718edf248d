/*
 * Lists the enumerators of both failure enums for the ENUM macro, in the order of their
 * declarations.
 */
#include "services/payments/platform/IPurchasing.h"

#include "engine/base/Enum.h"

namespace Halvik {

ENUM(InitializationFailureReason, PurchasingUnavailable, NoProductsAvailable, AppNotKnown);
ENUM(PurchaseFailureReason, PurchasingUnavailable, ProductUnavailable, SignatureInvalid, UserCancelled, PaymentDeclined,
     DuplicateTransaction, Unknown);

}  // namespace Halvik
