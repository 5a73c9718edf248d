#include "game/shop/chests/model/ChestsDataProvider.h"

#include "game/config/StaticData.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/shop/chests/model/ChestResult.h"
#include "game/shop/chests/model/StaticChests.h"

namespace Zemlo {

std::shared_ptr<ChestResult> ChestsDataProvider::ChestResult() {
  Root* root = GameServices::Data();
  return root == nullptr ? nullptr : root->Get<Zemlo::ChestResult>();
}

const StaticChests* ChestsDataProvider::StaticChests() {
  StaticData* data = GameServices::StaticData();
  return data == nullptr ? nullptr : &data->Get<Zemlo::StaticChests>();
}

std::shared_ptr<StaticChest> ChestsDataProvider::GetChest(std::int64_t id) {
  const auto* chests = StaticChests();
  return chests == nullptr ? nullptr : chests->Get(id);
}

}  // namespace Zemlo
