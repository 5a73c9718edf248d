/*
 * Registers a network command for each of five home roll messages. The names in braces label the
 * types after the message, in the same order, so change both together.
 */
#include "framework/net/NetworkCommandsCreator.h"
#include "parts/dormant/homeroll/HomeRollRequests.h"

namespace Parts {

COMMANDS("m.") {
  using Creator = NetworkCommandsCreator;
  Creator::Add<CookingHomeRollMessage, std::int32_t, bool, std::string>(*this, {"multiplier", "isAuto", "forceMove"});
  Creator::Add<ExecuteSabotageMessage, std::int32_t>(*this, {"targetNumber"});
  Creator::Add<RepairSabotageMessage, std::int32_t>(*this, {"elementNumber"});
  Creator::Add<ExecuteRaidMessage, std::int32_t>(*this, {"fieldNumber"});
  Creator::Add<PickyClientMiniGameBeginMessage, std::int32_t>(*this, {"pickyNumber"});
}

}  // namespace Parts
