/*
 * Gives access to the limits object that CollectiblesLogic holds and refreshes it first if it is
 * outdated; without trade data the values stay as they are.
 */
#include "game/cards/trading/TradingLimits.h"

#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/logic/CollectiblesLogic.h"
#include "game/cards/core/model/CardTrades.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

const CollectibleRequests* TradingLimits() {
  const auto* logic = FindService<CollectiblesLogic>();
  if (logic == nullptr) return nullptr;
  CollectibleRequests& limits = *logic->CollectibleRequests();
  const auto trades = CollectiblesDataProvider::PlayerItemExchangeActions();
  if (trades && limits.IsOutdated()) limits.Refresh(*trades);
  return &limits;
}

}  // namespace Zemlo
