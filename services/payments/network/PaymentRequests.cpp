/*
 * Builds the two server messages of a purchase: one before the payment, and one that carries the
 * receipt afterwards and whose task name depends on the platform.
 */
#include "services/payments/network/PaymentRequests.h"

#include <stdexcept>

#include "framework/core/device/DeviceInfo.h"

namespace Halvik {

namespace {

constexpr std::int32_t VerifyTimeoutSeconds = 60;

std::string_view VerifyTaskName() {
  if (DeviceInfo::Platform() == Platform::Android) return "offer/androidverify";
  if (DeviceInfo::Platform() == Platform::IOS) return "offer/iosverify";
  throw std::logic_error("purchase verification is not implemented on this platform");
}

}  // namespace

OfferAddPendingMessage::OfferAddPendingMessage(const std::string& storeProductId, std::int32_t offerId,
                                               const std::string& isoCurrencyCode, Money localPrice)
    : LoggedMessage("offer/addpending") {
  IsBlocking = true;
  // An empty id is still passed on, as nullopt, whereas a zero price is not added at all.
  Add("product_id", storeProductId.empty() ? std::nullopt : std::optional(storeProductId));
  Add("sub_id", offerId);
  AddIfNotEmpty("currency", isoCurrencyCode);
  if (!localPrice.IsZero()) Add("price", localPrice.ToString());
}

// The task name is chosen while the base is constructed, so an unsupported platform throws before
// any field is set.
OfferVerifyTransactionMessage::OfferVerifyTransactionMessage(const std::string& data)
    : LoggedMessage(VerifyTaskName()) {
  IsBlocking = true;
  TimeoutSeconds = VerifyTimeoutSeconds;
  Add("transaction_data", data);
}

}  // namespace Halvik
