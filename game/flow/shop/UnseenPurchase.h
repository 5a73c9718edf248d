#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "game/config/rewards/Reward.h"

namespace Zemlo {

// A purchase that was credited. The device keeps it until the player has seen what it has brought.
struct UnseenPurchase {
  std::string TransactionId;
  std::int32_t OfferId = 0;
  std::shared_ptr<Reward> Rewards;  // null if they are not known
};

}  // namespace Zemlo
