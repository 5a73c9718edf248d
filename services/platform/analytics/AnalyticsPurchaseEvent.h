/*
 * Holds the data of one purchase behind the read-only interface that analytics back ends receive.
 * Through that interface only the amount and the currency are visible; the item, receipt,
 * signature and parameters need the concrete type.
 */
#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "services/platform/analytics/IAnalyticsService.h"

namespace Halvik {

// A purchase that the server has accepted.
class AnalyticsPurchaseEvent : public IAnalyticsPurchaseEvent {
 public:
  static AnalyticsPurchaseEvent Create(Money amount, std::string currency, std::string itemId);

  Money Amount() const override { return _amount; }
  const std::string& Currency() const override { return _currency; }
  const std::string& ItemId() const { return _itemId; }
  const std::optional<std::string>& Receipt() const { return _receipt; }
  const std::optional<std::string>& Signature() const { return _signature; }

  // Passing nullopt clears an earlier value. The returned reference is to this object, so a chain
  // that starts on the temporary from Create must be copied into a variable, not bound to a
  // reference.
  AnalyticsPurchaseEvent& SetReceipt(std::optional<std::string> receipt);
  AnalyticsPurchaseEvent& SetSignature(std::optional<std::string> signature);

  // Includes the receipt, so the result must not be logged.
  std::string ToString() const;

  std::optional<std::string> ItemType;
  std::optional<std::string> CartType;
  std::vector<std::pair<std::string, std::string>> Parameters;

 private:
  Money _amount;
  std::string _currency;
  std::string _itemId;
  std::optional<std::string> _receipt;
  std::optional<std::string> _signature;
};

}  // namespace Halvik
