#pragma once

#include <cstdint>

#include "framework/data/Map.h"

namespace Zemlo {

enum class ItemExchangeActionType : std::int32_t {
  Request = 0,
  SendRequest = 1,
  Send = 2,
  SendGolden = 3,     // during an exchange event
  RequestGolden = 4,  // during an exchange event
};

// A card that the player has requested or sent.
class ItemExchangeAction : public Bridge {
 public:
  std::uint64_t Key = 0;
  std::uint64_t ItemId = 0;
  std::uint64_t Quantity = 0;
  std::int64_t ActionTimestamp = 0;
  std::uint64_t ExchangeEventId = 0;  // 0: none
  ItemExchangeActionType Type = ItemExchangeActionType::Request;
  std::int64_t PlayerId = 0;  // the other player

  void SetKey(std::uint64_t key) { Key = key; }
};

class PlayerItemExchangeActions : public Map<std::uint64_t, ItemExchangeAction> {};

// When a card chest can be bought with duplicates again.
class DuplicatesExchange : public Bridge {
 public:
  std::int64_t Key = 0;
  std::int64_t ChestId = 0;
  std::int64_t NextOpenTimestamp = 0;

  void SetKey(std::int64_t key) { Key = key; }
};

class PlayerDuplicatesExchanges : public Map<std::int64_t, DuplicatesExchange> {};  // by chest id

}  // namespace Zemlo
