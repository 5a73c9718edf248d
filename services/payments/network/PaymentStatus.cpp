/*
 * Maps the fields of the server's verdict to their names in the data and gives access to its lists
 * without null checks at the caller.
 */
#include "services/payments/network/PaymentStatus.h"

#include "engine/base/Type.h"

namespace Halvik {

ENUM(PaymentTransactionResult, Unknown, Empty, Ok, Error, FixAll).UnknownIsZero();

TYPE(ConfirmedTransaction, Bridge) {
  Member("__index", &ConfirmedTransaction::Index);
  Member("trans_id", &ConfirmedTransaction::TransactionId);
  Member("prod_id", &ConfirmedTransaction::StoreProductId);
  Member("sub_id", &ConfirmedTransaction::SubId);
  Member("price", &ConfirmedTransaction::Price);
}

TYPE(PaymentStatus, Bridge) {
  Member("status", &PaymentStatus::Status);
  Member("confirmed_transactions", &PaymentStatus::ConfirmedTransactions);
  Member("error_transactions", &PaymentStatus::ErrorTransactions);
}

// Builds a verdict locally. Both lists stay null, so Confirmed and Errors return empty vectors for
// it.
PaymentStatusPtr PaymentStatus::Of(PaymentTransactionResult result) {
  auto status = std::make_shared<PaymentStatus>();
  status->Status.Update(result);
  return status;
}

PaymentStatus::Transactions PaymentStatus::Confirmed() const {
  Transactions transactions = ConfirmedTransactions ? ConfirmedTransactions->Value() : Transactions();
  // Works on a copy, so the node's own array keeps its null entries: [a, null, b] is returned as
  // [a, b].
  std::erase(transactions, nullptr);
  return transactions;
}

std::vector<std::string> PaymentStatus::Errors() const {
  return ErrorTransactions ? ErrorTransactions->Value() : std::vector<std::string>();
}

}  // namespace Halvik
