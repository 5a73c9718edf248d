#pragma once

#include "game/cards/core/logic/CollectiblesLogic.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

// What the player may still request and send. Null if the scene has no CollectiblesLogic.
inline const CollectibleRequests* TradingLimits() {
  const auto* logic = GameServices::TryGetService<CollectiblesLogic>();
  return logic == nullptr ? nullptr : logic->CollectibleRequests().get();
}

}  // namespace Zemlo
