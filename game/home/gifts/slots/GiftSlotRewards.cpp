/*
 * Spreads the contents of a gift over a fixed set of views, matched by index: items go to the item
 * spawners, amounts to the reward slots. Each Setup goes through all the views, not just the
 * filled ones, so nothing of an earlier gift stays visible.
 */
#include "game/home/gifts/slots/GiftSlotRewards.h"

#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/shell/items/ItemSpawner.h"

namespace Zemlo {

TYPE(GiftRewardSlot, Component) {
  Field("_icon", &GiftRewardSlot::_icon);
  Field("_amount", &GiftRewardSlot::_amount);
}
static const SwitchStates giftRewardSlotIcon(typeid(GiftRewardSlot), "_icon", StatesOf<GiftType>());
TYPE(GiftSlotRewards, Component) {
  Field("_giftRewards", &GiftSlotRewards::_giftRewards);
  Field("_skins", &GiftSlotRewards::_skins);
}

void GiftRewardSlot::Setup(GiftType type, std::int64_t amount) {
  // Losses arrive as positive amounts and get their minus sign here: XpLost with 30 reads -30. The
  // visibility check below uses the amount without the sign, or losses would be hidden.
  const bool isLoss = type == GiftType::XpLost || type == GiftType::ShLost || type == GiftType::ScLost;
  _icon->SetState(type);
  _amount->SetText(isLoss ? -amount : amount);
  ChangeActive(&_amount->Host(), type != GiftType::None && type != GiftType::XpProtect && amount > 0);
}

void GiftSlotRewards::Setup(const Rewards& rewards, const Items& items) {
  for (std::size_t index = 0; index < _skins.size(); ++index) {
    const bool isUsed = index < items.size();
    // A surplus spawner is also given null, while a surplus reward slot is only hidden and keeps
    // its old values.
    _skins[index]->Setup(isUsed ? std::make_shared<ItemConfig>(items[index]->Id, items[index]->Amount) : nullptr);
    ChangeActive(&_skins[index]->Host(), isUsed);
  }
  for (std::size_t index = 0; index < _giftRewards.size(); ++index) {
    const bool isUsed = index < rewards.size();
    if (isUsed) _giftRewards[index]->Setup(rewards[index].GiftType, rewards[index].Amount);
    ChangeActive(&_giftRewards[index]->Host(), isUsed);
  }
}

}  // namespace Zemlo
