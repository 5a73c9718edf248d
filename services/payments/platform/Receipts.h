#pragma once

#include <cstdint>
#include <optional>
#include <string>

// The layers of an Android receipt. Each is JSON text inside the previous one. Errors never quote a receipt.

namespace Halvik::Receipt {

// What the game server needs to verify a purchase.
struct AndroidPurchaseVerificationObject {
  std::optional<std::string> OrderId;
  std::optional<std::string> ProductId;
  std::int64_t PurchaseTime = 0;
  std::optional<std::string> Signature;
  std::optional<std::string> PurchaseToken;

  std::string Serialize() const;  // writes missing texts as null
};

struct AndroidSignedDataResponse {
  std::optional<std::string> PurchaseToken;
  std::optional<std::string> OrderId;
  std::optional<std::string> PackageName;
  std::optional<std::string> ProductId;
  std::int64_t PurchaseTime = 0;  // Unix milliseconds
  std::int32_t PurchaseState = 0;
  bool AutoRenewing = false;
};

struct Payload {
  std::optional<std::string> Signature;
  std::optional<std::string> Data;  // an AndroidSignedDataResponse

  // Reports to the engine console and returns nullopt if Data is missing or unreadable.
  std::optional<AndroidPurchaseVerificationObject> GetVerificationObject() const;
};

struct EngineReceipt {
  std::string Store;
  std::string TransactionID;
  std::string Payload;

  // Throws JsonError if the text is unreadable.
  static EngineReceipt Parse(const std::string& text);
  // Reports to the engine console and returns nullopt if the payload is unreadable.
  std::optional<Receipt::Payload> GetAndroidPayload() const;
};

}  // namespace Halvik::Receipt
