#include "platform/store/PendingPurchases.h"

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/core/ILogger.h"
#include "framework/core/files/IFileStorage.h"
#include "framework/core/util/Crypto.h"

namespace Halvik {

TYPE(PendingPurchase, void) {
  Member("order", &PendingPurchase::OrderId);
  Member("product", &PendingPurchase::ProductId);
  Member("time", &PendingPurchase::Time);
}

TYPE(PendingPurchasesFile, void) {
  Member("orders_made", &PendingPurchasesFile::OrdersMade);
  Member("pending", &PendingPurchasesFile::Pending);
}

PendingPurchases::PendingPurchases(std::shared_ptr<IFileStorage> storage) : _storage(std::move(storage)) {
  if (!_storage || !_storage->FileExists(FileName)) return;
  bool isWhole = true;
  const bool wasRead = _storage->OpenFile(FileName, FileMode::Open, FileAccess::Read, [&](IFileStream& stream) {
    return FromJson(stream.ReadString().value_or(""), _file, [&](JsonFault, std::string_view) { isWhole = false; });
  });
  if (wasRead && isWhole) return;
  // Carry on with the purchases that could be read.
  const std::string copy = std::string(FileName) + ".damaged";
  LoggerFor("LOCAL_STORE")->Error("the pending purchases are damaged; keeping a copy as " + copy);
  _storage->CopyFile(FileName, copy, true);
}

std::optional<PendingPurchase> PendingPurchases::Add(const std::string& productId, const std::string& deviceId,
                                                     std::int64_t time) {
  PendingPurchasesFile file = _file;
  // The server credits an order id once, so it must differ between devices and after the data folder is deleted.
  const std::string origin = Crypto::GenerateMd5(Format("{0} {1}", deviceId, time)).substr(0, 12);
  file.Pending.push_back({Format("TEST.{0}-{1}", origin, ++file.OrdersMade), productId, time});
  if (!Save(file)) return std::nullopt;
  _file = std::move(file);
  return _file.Pending.back();
}

// If saving fails, the purchase is delivered again after a restart, which is harmless.
void PendingPurchases::Remove(const std::string& orderId) {
  if (std::erase_if(_file.Pending, [&](const auto& purchase) { return purchase.OrderId == orderId; }) > 0) Save(_file);
}

bool PendingPurchases::Save(const PendingPurchasesFile& file) {
  const std::string json = ToJson(file, true);
  return _storage && _storage->ReplaceFile(FileName, std::as_bytes(std::span(json)));
}

}  // namespace Halvik
