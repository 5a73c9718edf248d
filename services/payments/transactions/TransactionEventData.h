#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace Halvik {

// The steps that a transaction has reached, as flags. The values are stored on the device.
namespace TransactionState {
using Flags = std::uint8_t;
inline constexpr Flags None = 0;
inline constexpr Flags Clicked = 2;    // the platform's dialog was opened
inline constexpr Flags Canceled = 4;   // the platform reported a failure
inline constexpr Flags Bought = 8;     // the platform reported the payment
inline constexpr Flags Verified = 16;  // the server accepted it
inline constexpr Flags Rejected = 32;  // the server refused it
inline constexpr Flags Complete = 64;  // the acceptance was processed
inline constexpr Flags Failed = 128;   // the refusal was processed
}  // namespace TransactionState

// The record of one paid purchase.
struct TransactionEventData {
  std::string EventName;  // the step that wrote it last: "product_buy", "payment" or "payment_verify"
  std::string BoughtId;
  std::string OfferId;
  std::string OfferName;
  std::string OfferPrice;
  std::string OfferType;
  std::uint64_t OfferGraphicAssetId = 0;
  std::string LocalPrice;
  std::string LocalCurrency;
  std::string TransactionId;  // the key of saved records
  std::string Status;         // "auth", "rejected", "ok", "error" or "accepted"
  std::optional<std::string> StoreMessage;
  std::uint32_t SubId = 0;
  std::string StoreProductId;  // the key of orders
  TransactionState::Flags State = TransactionState::None;
  std::int64_t PlayerId = 0;  // who bought it; 0 if unknown
};

}  // namespace Halvik
