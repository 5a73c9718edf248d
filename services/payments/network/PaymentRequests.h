#pragma once

#include <cstdint>
#include <string>

#include "framework/net/NetworkMessage.h"
#include "services/platform/Money.h"

namespace Halvik {

// Announces which offer the player is about to pay for. Answered with AddPendingPayment.
struct OfferAddPendingMessage : LoggedMessage {
  OfferAddPendingMessage(const std::string& storeProductId, std::int32_t offerId, const std::string& isoCurrencyCode,
                         Money localPrice);
};

// Asks the server to verify and credit a receipt. Answered with PaymentStatus.
struct OfferVerifyTransactionMessage : LoggedMessage {
  // Throws std::logic_error on a platform that has no store.
  explicit OfferVerifyTransactionMessage(const std::string& data);
};

}  // namespace Halvik
