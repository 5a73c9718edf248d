#pragma once

#include <cstdint>

#include "game/net/Request.h"

namespace Zemlo::Messages {

// Takes the chest's id, the number of openings and the currency.
struct PlayerOpenChestMessage : BlockingRequest<"player/openchest", Number<"chest_id">, Number<"ntimes">,
                                                Flag<"for_key">, OnlyIfSet<"special_price">> {
  enum class OpenType { PremiumCurrency = 0, Keys = 1, CollectiblesCurrency = 2 };

  PlayerOpenChestMessage(std::int64_t chestId, std::int32_t amount, OpenType openType)
      : BlockingRequest(chestId, amount, openType == OpenType::Keys, openType == OpenType::CollectiblesCurrency) {}
};

// Ends the cooldown of the exchange of duplicate cards for a chest.
struct CardsResetExchangeTimerMessage : Request<"cards/resetexchangetimer", Number<"chest_id">> {
  using Request::Request;
};

}  // namespace Zemlo::Messages
