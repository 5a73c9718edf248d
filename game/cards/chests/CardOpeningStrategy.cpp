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
  LocalDataManager* local = GameServices::LocalData();
  if (local == nullptr) return;
  const Root* root = GameServices::Data();
  local->PreviousAmountOfCollectiblePoints.reset();
  if (root != nullptr && root->Player) {
    local->PreviousAmountOfCollectiblePoints = PlayerExtensions::CollectibleDuplicatesPoints(*root->Player);
  }
}

}  // namespace Zemlo
