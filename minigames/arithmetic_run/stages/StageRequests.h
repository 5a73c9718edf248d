#pragma once

#include "framework/net/NetworkMessage.h"

namespace Zemlo::Messages {

struct ArithmeticRunStartMessage : LoggedMessage {
  ArithmeticRunStartMessage() : LoggedMessage("player/arithmeticrunstart") {}
};

// The player has won the stage that was started.
struct ArithmeticRunEndMessage : LoggedMessage {
  ArithmeticRunEndMessage() : LoggedMessage("player/arithmeticrunend") {}
};

}  // namespace Zemlo::Messages
