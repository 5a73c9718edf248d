#pragma once

#include <cstdint>
#include <memory>

#include "game/flow/IRequestHandlingStrategy.h"
#include "game/net/Request.h"

namespace Zemlo {

namespace Messages {

// Takes the chest's id, the number of openings and the currency.
struct PlayerOpenChestMessage : BlockingRequest<"player/openchest", Number<"chest_id">, Number<"ntimes">,
                                                Flag<"for_key">, OnlyIfSet<"special_price">> {
  enum class OpenType { PremiumCurrency = 0, Keys = 1, CollectiblesCurrency = 2 };

  PlayerOpenChestMessage(std::int64_t chestId, std::int32_t amount, OpenType openType)
      : BlockingRequest(chestId, amount, openType == OpenType::Keys, openType == OpenType::CollectiblesCurrency) {}
};

struct CardsResetExchangeTimerMessage : Request<"cards/resetexchangetimer", Number<"chest_id">> {
  using Request::Request;
};

}  // namespace Messages

// Sends the requests about chests.
class ChestsNetworkModule {
 public:
  using OpenType = Messages::PlayerOpenChestMessage::OpenType;
  // Decides what happens around a request to open the chest with the given id.
  using IChestOpeningStrategy = IRequestHandlingStrategy<std::int64_t>;

  // The strategy decides when `onFinish` runs. Without one it never does.
  void OpenChest(std::int64_t chestId, std::int32_t amount, OpenType openType,
                 const std::shared_ptr<IChestOpeningStrategy>& strategy, Finished onFinish = {}) const;
  void OpenChestWithKeys(std::int64_t chestId, std::int32_t amount,
                         const std::shared_ptr<IChestOpeningStrategy>& strategy, Finished onFinish = {}) const {
    OpenChest(chestId, amount, OpenType::Keys, strategy, std::move(onFinish));
  }
  void OpenChestWithPremiumCurrency(std::int64_t chestId, std::int32_t amount,
                                    const std::shared_ptr<IChestOpeningStrategy>& strategy,
                                    Finished onFinish = {}) const {
    OpenChest(chestId, amount, OpenType::PremiumCurrency, strategy, std::move(onFinish));
  }

  // Ends the cooldown of the exchange of duplicate cards for this chest.
  void SkipChestCooldown(std::int64_t chestId, Finished onFinish = {}) const;
};

}  // namespace Zemlo
