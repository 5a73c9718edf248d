#include "product/model/VavuviZorezArivira.h"

#include "engine/base/Type.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/model/Root.h"
#include "game/model/player/PlayerItems.h"
#include "game/seasons/rankings/model/EventRankings.h"

namespace Wavecrest {

TYPE(VavuviZorezArivira, ModelAdapter) {}

std::shared_ptr<IPlayerInventory> VododiDorurodiZozod::PlayerInventory() const {
  return Live().PlayerItems;
}

std::shared_ptr<Zemlo::Rankings> VododiDorurodiZozod::Rankings() const {
  return Live().Get<Zemlo::Rankings>();
}

IStaticItems* DoveruRevideRovuv::Items() const {
  return Configuration().StaticItems.get();
}

}  // namespace Wavecrest
