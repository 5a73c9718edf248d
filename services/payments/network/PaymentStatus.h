#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/data/Array.h"
#include "framework/data/Primitive.h"

namespace Halvik {

enum class PaymentTransactionResult {
  Unknown = 0,
  Empty = 1,   // the receipt holds no purchase
  Ok = 2,      // the listed purchases were credited
  Error = 3,   // the purchase stays pending at the platform
  FixAll = 4,  // every pending purchase is to be confirmed
};

// A purchase that the server has credited.
class ConfirmedTransaction : public Bridge {
 public:
  std::int32_t Index = 0;
  Primitive<std::string> TransactionId;
  Primitive<std::string> StoreProductId;
  std::uint32_t SubId = 0;
  Primitive<std::string> Price;

  void SetIndex(std::int32_t index) { Index = index; }
};

class PaymentStatus;
using PaymentStatusPtr = std::shared_ptr<const PaymentStatus>;

// The server's verdict on a receipt.
class PaymentStatus : public Bridge {
 public:
  using Transactions = std::vector<std::shared_ptr<ConfirmedTransaction>>;

  static PaymentStatusPtr Of(PaymentTransactionResult result);

  Primitive<PaymentTransactionResult> Status;
  std::shared_ptr<Array<ConfirmedTransaction>> ConfirmedTransactions;
  std::shared_ptr<Array<std::string>> ErrorTransactions;  // transaction ids

  bool IsOk() const { return Status.Value() == PaymentTransactionResult::Ok; }
  // The two lists, empty if they were not sent, and without null entries.
  Transactions Confirmed() const;
  std::vector<std::string> Errors() const;
};

}  // namespace Halvik
