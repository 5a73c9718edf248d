#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "engine/base/Promise.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/events/lottery/board/LotteryProperties.h"

namespace Zemlo {

class ItemSpawner;
class LotteryTransitionHelper;

// What a chest contained. An item flies to its place when the chest has opened.
class LotteryChestReward : public Component {
 public:
  enum class ContentType { Undefined, Empty, Item, EventPoints };

  void Setup();                                                                     // hides the content
  void SetReward(const std::shared_ptr<Config>& rewardedItem, bool stageFinished);  // the item may be null
  void StartRewardAnimation();

 private:
  friend struct LotteryChestRewardType;

  EnumMultiSwitchProperty<ContentType> _content;
  Ref<SceneObject> _start;
  Ref<ItemSpawner> _item;

  std::shared_ptr<Config> _rewardedItem;
};

// A chest on the board.
class LotteryChestSlot : public Component {
 public:
  using Clicked = std::function<void(std::uint16_t chestIndex)>;

  void Setup(std::uint32_t eventId, std::int32_t stage, std::uint16_t chestIndex, bool interactable,
             Clicked onButtonClicked);
  // Resolves when the chest is open.
  Promise<> ShowReward(const std::shared_ptr<Config>& rewardedItem, bool stageFinished);

 private:
  friend struct LotteryChestSlotType;

  void OnButtonClicked();

  Ref<LotteryEventIdProperty> _eventId;
  Ref<LotteryChestStateProperty> _chestState;
  BoolMultiSwitchProperty _interactable;
  Ref<LotteryChestReward> _reward;
  Ref<LotteryTransitionHelper> _openTransition;

  std::uint16_t _chestIndex = 0;
  Clicked _onButtonClicked;
};

}  // namespace Zemlo
