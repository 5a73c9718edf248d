#pragma once

#include "game/cards/core/logic/CollectibleRequests.h"

namespace Zemlo {

// What the player may still request and send now. Null if the scene has no CollectiblesLogic.
const CollectibleRequests* TradingLimits();

}  // namespace Zemlo
