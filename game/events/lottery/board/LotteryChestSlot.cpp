/*
 * Runs one chest of the board, from its closed state through the opening transition to its
 * content. A click only reports the chest's index to the callback given to Setup, and the owner
 * calls ShowReward once it knows what was won. ShowReward sets the content before it begins the
 * transition, because the stage action reads that content to launch the flying item. The end
 * action then marks the chest as opened and resolves the promise.
 */
#include "game/events/lottery/board/LotteryChestSlot.h"

#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"
#include "game/events/lottery/board/LotteryEventItemAnimator.h"
#include "game/events/lottery/board/LotteryTransitionHelper.h"
#include "game/events/lottery/model/LotteryEventsDataProvider.h"
#include "game/shell/items/ItemSpawner.h"

namespace Zemlo {

ENUM(ChestState, Closed, InTransition, Opened);
ENUM_AS(LotteryChestContents, LotteryChestReward::ContentType, Undefined, Empty, Item, EventPoints);

TYPE(LotteryEventIdProperty, PropertyBase) {}
TYPE(LotteryChestStateProperty, PropertyBase) {
  Field("_state", &LotteryChestStateProperty::_state);
}
TYPE(LotteryChestReward, Component) {
  Field("_content", &LotteryChestReward::_content);
  Field("_start", &LotteryChestReward::_start);
  Field("_item", &LotteryChestReward::_item);
}
TYPE(LotteryChestSlot, Component) {
  Field("_eventId", &LotteryChestSlot::_eventId);
  Field("_chestState", &LotteryChestSlot::_chestState);
  Field("_interactable", &LotteryChestSlot::_interactable);
  Field("_reward", &LotteryChestSlot::_reward);
  Field("_openTransition", &LotteryChestSlot::_openTransition);
  Handler("OnButtonClicked", &LotteryChestSlot::OnButtonClicked);
}

void LotteryChestReward::Setup() {
  _rewardedItem = nullptr;
  _content = ContentType::Undefined;
}

// A finished stage outranks the item: the item is dropped and the content becomes EventPoints,
// even if rewardedItem is set. Otherwise a null item gives Empty.
void LotteryChestReward::SetReward(const std::shared_ptr<Config>& rewardedItem, bool stageFinished) {
  _rewardedItem = stageFinished ? nullptr : rewardedItem;
  _content = stageFinished ? ContentType::EventPoints : rewardedItem ? ContentType::Item : ContentType::Empty;
  if (!_rewardedItem) return;
  _item->Host().SetActive(true);
  _item->Setup(_rewardedItem);
}

void LotteryChestReward::StartRewardAnimation() {
  auto* animator = FindService<LotteryEventItemAnimator>();
  // Checked before the item is hidden, so without an animator service it stays visible in the
  // chest.
  if (_content.Value() != ContentType::Item || !_rewardedItem || animator == nullptr) return;
  _item->Host().SetActive(false);
  animator->AnimateItem(*_start, _rewardedItem);
}

void LotteryChestSlot::Setup(std::uint32_t eventId, std::int32_t stage, std::uint16_t chestIndex, bool interactable,
                             Clicked onButtonClicked) {
  _eventId->SetValue(eventId);
  _onButtonClicked = std::move(onButtonClicked);
  _chestIndex = chestIndex;
  const auto event = LotteryEventsDataProvider::PlayerEvent(eventId);
  if (!event) return;
  _interactable = interactable;
  // Progress counts only for the player's current stage. If the slot is set up for stage 2 while
  // the player is at stage 3, it starts closed.
  const bool isOpened = stage == event->CurrentStage.Value() && event->Progress.GetValueAt(chestIndex);
  _chestState->SetValue(isOpened ? ChestState::Opened : ChestState::Closed);
  _reward->Setup();
}

void LotteryChestSlot::OnButtonClicked() {
  if (_interactable && _onButtonClicked) _onButtonClicked(_chestIndex);
}

Promise<> LotteryChestSlot::ShowReward(const std::shared_ptr<Config>& rewardedItem, bool stageFinished) {
  const Promise<> shown;
  _chestState->SetValue(ChestState::InTransition);
  _reward->SetReward(rewardedItem, stageFinished);
  _openTransition->BeginTransition({[this] { _reward->StartRewardAnimation(); }}, [this, shown] {
    _chestState->SetValue(ChestState::Opened);
    shown.Resolve();
  });
  return shown;
}

}  // namespace Zemlo
