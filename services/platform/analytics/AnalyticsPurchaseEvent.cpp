/*
 * Builds a purchase event from three required values, lets chained setters add optional ones, and
 * renders the whole as one line of text.
 */
#include "services/platform/analytics/AnalyticsPurchaseEvent.h"

namespace Halvik {

AnalyticsPurchaseEvent AnalyticsPurchaseEvent::Create(Money amount, std::string currency, std::string itemId) {
  AnalyticsPurchaseEvent event;
  event._amount = amount;
  event._currency = std::move(currency);
  event._itemId = std::move(itemId);
  return event;
}

AnalyticsPurchaseEvent& AnalyticsPurchaseEvent::SetReceipt(std::optional<std::string> receipt) {
  _receipt = std::move(receipt);
  return *this;
}

AnalyticsPurchaseEvent& AnalyticsPurchaseEvent::SetSignature(std::optional<std::string> signature) {
  _signature = std::move(signature);
  return *this;
}

std::string AnalyticsPurchaseEvent::ToString() const {
  std::string text = "Amount: " + _amount.ToString();
  const auto add = [&text](const std::string& name, const std::optional<std::string>& value) {
    // An absent optional adds nothing, but a present, empty string still prints its name: an empty
    // currency gives ", Currency: ".
    if (value) text += ", " + name + ": " + *value;
  };
  add("Currency", _currency);
  add("ItemId", _itemId);
  add("ItemType", ItemType);
  add("CartType", CartType);
  add("Receipt", _receipt);
  add("Signature", _signature);
  // Entries print in the order of the vector, and a repeated name prints once for each entry.
  for (const auto& [name, value] : Parameters) add(name, value);
  return text;
}

}  // namespace Halvik
