#pragma once

#include <string>

#include "framework/net/NetworkMessage.h"

namespace Halvik {

// Logs in to the game account that is linked to the token's account.
struct LoginByYurtIdMessage : UnLoggedMessage {
  explicit LoginByYurtIdMessage(const std::string& yurtToken);
};

struct YurtGetJoiningTokenMessage : LoggedMessage {
  YurtGetJoiningTokenMessage() : LoggedMessage("yurt/getjoiningtoken") {}
};

struct YurtGetCoinsMessage : LoggedMessage {
  YurtGetCoinsMessage() : LoggedMessage("yurt/getycoins") {}
};

}  // namespace Halvik
