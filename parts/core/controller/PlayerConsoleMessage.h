#pragma once

#include <string_view>

#include "framework/net/NetworkMessage.h"

namespace Parts {

// Runs a developer command on the server.
class PlayerConsoleMessage : public LoggedMessage {
 public:
  explicit PlayerConsoleMessage(std::string_view command) : LoggedMessage("player/console") { Add("param", command); }
};

}  // namespace Parts
