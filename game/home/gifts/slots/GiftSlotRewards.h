#pragma once

#include <memory>
#include <vector>

#include "engine/scene/Component.h"
#include "parts/core/gifts/Gift.h"
#include "parts/core/items/ItemConfig.h"

namespace Halvik {
class MultiSwitch;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class ItemSpawner;

// An amount that a gift grants or reports as lost.
class GiftRewardSlot : public Component {
 public:
  void Setup(GiftType type, std::int64_t amount);

 private:
  friend struct GiftRewardSlotType;

  Ref<MultiSwitch> _icon;  // takes a GiftType
  Ref<TextSetter> _amount;
};

// The contents of a gift. What does not fit is left out.
class GiftSlotRewards : public Component {
 public:
  using Items = std::vector<std::shared_ptr<Parts::ItemConfig>>;
  using Rewards = std::vector<Gift::GiftRewardConfig>;

  void Setup(const Rewards& rewards, const Items& items);

 private:
  friend struct GiftSlotRewardsType;

  std::vector<Ref<GiftRewardSlot>> _giftRewards;
  std::vector<Ref<ItemSpawner>> _skins;  // items of any kind
};

}  // namespace Zemlo
