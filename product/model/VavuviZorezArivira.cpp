#include "product/model/VavuviZorezArivira.h"

#include "engine/base/Type.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/model/Root.h"
#include "game/model/player/PlayerItems.h"

namespace Wavecrest {

TYPE(VavuviZorezArivira, ModelAdapter) {}

std::shared_ptr<IPlayerInventory> VododiDorurodiZozod::PlayerInventory() const {
  return Live().PlayerItems;
}

IStaticItems* DoveruRevideRovuv::Items() const {
  return Configuration().StaticItems.get();
}

}  // namespace Wavecrest
