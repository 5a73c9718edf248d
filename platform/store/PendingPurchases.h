#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Halvik {

class IFileStorage;

struct PendingPurchase {
  std::string OrderId;
  std::string ProductId;
  std::int64_t Time = 0;  // Unix milliseconds
};

struct PendingPurchasesFile {
  std::int64_t OrdersMade = 0;
  std::vector<PendingPurchase> Pending;
};

// The purchases that were paid for and not confirmed. Every change is on disk before the call returns.
class PendingPurchases {
 public:
  static constexpr const char* FileName = "local_store_purchases.json";

  explicit PendingPurchases(std::shared_ptr<IFileStorage> storage);

  const std::vector<PendingPurchase>& All() const { return _file.Pending; }
  // Returns nullopt, and records nothing, if the file cannot be written.
  std::optional<PendingPurchase> Add(const std::string& productId, const std::string& deviceId, std::int64_t time);
  void Remove(const std::string& orderId);

 private:
  bool Save(const PendingPurchasesFile& file);

  const std::shared_ptr<IFileStorage> _storage;
  PendingPurchasesFile _file;
};

}  // namespace Halvik
