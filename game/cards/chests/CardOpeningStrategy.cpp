/*
 * Notes the player's duplicate points in the local data before a chest is requested, through one
 * strategy object shared by the callers of Default.
 */
#include "game/cards/chests/CardOpeningStrategy.h"

#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/Root.h"
#include "game/model/player/Player.h"

namespace Zemlo {

TYPE(CardOpeningStrategyProvider, ChestOpeningStrategyProvider) {}

const std::shared_ptr<CardOpeningStrategy>& CardOpeningStrategy::Default() {
  static const auto strategy = std::make_shared<CardOpeningStrategy>();
  return strategy;
}

void CardOpeningStrategy::BeforeRequest(const std::int64_t& /*chestId*/) {
  auto& previous = GameServices::LocalData()->PreviousAmountOfCollectiblePoints;
  // Cleared first, so that without a player no amount from an earlier opening remains.
  previous.reset();
  if (const auto& player = Live().Player) previous = PlayerExtensions::CollectibleDuplicatesPoints(*player);
}

}  // namespace Zemlo
