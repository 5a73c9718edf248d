/*
 * Looks up the result of the last opening in the live data and the chests' configuration in the
 * static data.
 */
#include "game/shop/chests/model/ChestsDataProvider.h"

#include "game/config/StaticData.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/shop/chests/model/ChestResult.h"
#include "game/shop/chests/model/StaticChests.h"

namespace Zemlo {

std::shared_ptr<ChestResult> ChestsDataProvider::ChestResult() {
  // The namespace is needed because inside this struct the plain name means the method, not the
  // class.
  return Live().Get<Zemlo::ChestResult>();
}

const StaticChests* ChestsDataProvider::StaticChests() {
  return &GameServices::StaticData()->Get<Zemlo::StaticChests>();
}

std::shared_ptr<StaticChest> ChestsDataProvider::GetChest(std::int64_t id) {
  return StaticChests()->Get(id);
}

}  // namespace Zemlo
