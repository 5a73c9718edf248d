/*
 * Passes rewards on to an ItemSpawner, after replacing a Parts::ItemConfig by the game's own
 * ItemConfig with the same id and amount. Other configs, and a null reward, go through unchanged.
 */
#include "game/shell/items/ZemloItemSlot.h"

#include "engine/base/Type.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/shell/items/ItemSpawner.h"
#include "parts/core/items/ItemConfig.h"

namespace Zemlo {

TYPE(ZemloItemSlot, Component) {
  Field("_itemSpawner", &ZemloItemSlot::_itemSpawner);
}

void ZemloItemSlot::Setup(const std::shared_ptr<IItemConfig>& reward) {
  const auto* plain = dynamic_cast<const Parts::ItemConfig*>(reward.get());
  _itemSpawner->Setup(plain == nullptr ? reward : std::make_shared<ItemConfig>(plain->Id, plain->Amount));
}

}  // namespace Zemlo
