#include "product/model/VavuviZorezArivira.h"

#include "engine/base/Type.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/model/Root.h"
#include "game/model/player/PlayerItems.h"
#include "game/seasons/rankings/model/EventRankings.h"
#include "game/shop/chests/model/ChestResult.h"
#include "game/shop/chests/model/StaticChests.h"

namespace Wavecrest {

TYPE(VavuviZorezArivira, ModelAdapter) {}

std::shared_ptr<IChestResult> VododiDorurodiZozod::ChestResult() const {
  return Live().Get<Zemlo::ChestResult>();
}
std::shared_ptr<IPlayerInventory> VododiDorurodiZozod::PlayerInventory() const {
  return Live().PlayerItems;
}

std::shared_ptr<Zemlo::Rankings> VododiDorurodiZozod::Rankings() const {
  return Live().Get<Zemlo::Rankings>();
}

IStaticChests* DoveruRevideRovuv::Chests() const {
  return &Configuration().Get<StaticChests>();
}

IStaticItems* DoveruRevideRovuv::Items() const {
  return Configuration().StaticItems.get();
}

}  // namespace Wavecrest
