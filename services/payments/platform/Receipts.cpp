/*
 * Unpacks an Android receipt one JSON layer at a time and builds the text for verification from
 * it. Parse reads the outer layer, GetAndroidPayload the string inside it, and
 * GetVerificationObject the signed data inside that. Parse lets a JsonError out, while the two
 * inner steps catch it, report to the console and return nullopt.
 */
#include "services/payments/platform/Receipts.h"

#include "engine/base/Console.h"
#include "engine/base/Format.h"
#include "engine/base/Type.h"

namespace Halvik::Receipt {

TYPE(AndroidSignedDataResponse, void) {
  Member("purchaseToken", &AndroidSignedDataResponse::PurchaseToken);
  Member("orderId", &AndroidSignedDataResponse::OrderId);
  Member("packageName", &AndroidSignedDataResponse::PackageName);
  Member("productId", &AndroidSignedDataResponse::ProductId);
  Member("purchaseTime", &AndroidSignedDataResponse::PurchaseTime);
  Member("purchaseState", &AndroidSignedDataResponse::PurchaseState);
  Member("autoRenewing", &AndroidSignedDataResponse::AutoRenewing);
}

// The key for Data is "json", unlike the member's name.
TYPE(Payload, void) {
  Member("signature", &Payload::Signature);
  Member("json", &Payload::Data);
}

TYPE(EngineReceipt, void) {
  Member("Store", &EngineReceipt::Store);
  Member("TransactionID", &EngineReceipt::TransactionID);
  Member("Payload", &EngineReceipt::Payload);
}

namespace {

// The parser's own message is dropped, because it quotes the text.
template <class T>
T ParseLayer(const std::string& json) {
  T value;
  // A fault reported through the callback rejects the text even if FromJson returns true, so a
  // partly read value is never returned.
  bool isWhole = true;
  if (FromJson(json, value, [&](JsonFault, std::string_view) { isWhole = false; }) && isWhole) return value;
  throw JsonError(Format("not a valid {0}", ShortTypeName<T>()));
}

}  // namespace

// The keys are written in a fixed order, and PurchaseTime is written as a number, 0 if it was
// never set.
std::string AndroidPurchaseVerificationObject::Serialize() const {
  JsonWriter writer;
  const auto write = [&writer](std::string_view key, const auto& value) {
    writer.Key(key);
    WriteValue(writer, value);
  };
  writer.BeginObject();
  write("orderId", OrderId);
  write("productId", ProductId);
  write("purchaseTime", PurchaseTime);
  write("signature", Signature);
  write("purchaseToken", PurchaseToken);
  writer.EndObject();
  return writer.Take();
}

std::optional<AndroidPurchaseVerificationObject> Payload::GetVerificationObject() const {
  // A missing and an empty Data end here alike, before the parser is called.
  if (!Data || Data->empty()) {
    Console::Write(LogType::Error, "Can't get purchase verification object because Data field is null");
    return std::nullopt;
  }
  try {
    const auto data = ParseLayer<AndroidSignedDataResponse>(*Data);
    // The values are matched by position, so they must follow the member order of
    // AndroidPurchaseVerificationObject. Signature comes from this outer layer, the other four
    // from the parsed inner one.
    return {{data.OrderId, data.ProductId, data.PurchaseTime, Signature, data.PurchaseToken}};
  } catch (const JsonError&) {
    Console::Write(
        LogType::Error,
        Format("Cannot deserialize AndroidSignedDataResponse\nException that was thrown: {0}", DescribeException()));
    return std::nullopt;
  }
}

EngineReceipt EngineReceipt::Parse(const std::string& text) {
  return ParseLayer<EngineReceipt>(text);
}

std::optional<Receipt::Payload> EngineReceipt::GetAndroidPayload() const {
  try {
    // Inside EngineReceipt, plain Payload means the string member, so the type needs its
    // namespace.
    return ParseLayer<Receipt::Payload>(Payload);
  } catch (const JsonError&) {
    Console::Write(LogType::Error, "Exception was catch: can't deserialize android payload\n");
    return std::nullopt;
  }
}

}  // namespace Halvik::Receipt
