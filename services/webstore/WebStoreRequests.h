#pragma once

#include "framework/net/NetworkMessage.h"

namespace Halvik {

// The pause before a failed web store request is sent again.
inline constexpr double WebStoreRetrySeconds = 2;

// Answered with the root key "shop_auth": a token that logs the player in to the web store.
struct StoreAuthMessage : LoggedMessage {
  StoreAuthMessage() : LoggedMessage("store/auth") {}
};

// Credits one waiting purchase.
struct PlayerCollectStorePurchaseMessage : LoggedMessage {
  PlayerCollectStorePurchaseMessage() : LoggedMessage("player/collectstorepurchase") {}
};

}  // namespace Halvik
