/*
 * Shows lottery rewards in two ways. LotteryRewardsTooltip keeps a list from Setup until Open
 * shows it. LotteryEventPossibleChestRewards copies the chest's item ids and quantities in Setup,
 * and SetupStage then draws one stage of them. NextStage and PreviousStage move through the
 * stages, guarded by the switches that SetupStage has set.
 */
#include "game/events/lottery/header/LotteryRewards.h"

#include <algorithm>

#include "framework/core/FindService.h"
#include "framework/ui/base/TextSetter.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/config/rewards/ItemConfigUtils.h"
#include "game/events/lottery/model/LotteryEventsDataProvider.h"
#include "game/flow/GameServices.h"
#include "game/shell/items/RebuildRewards.h"
#include "game/shop/chests/model/ChestsDataProvider.h"
#include "game/shop/chests/model/StaticChests.h"
#include "parts/view/tooltips/TooltipsManager.h"

namespace Zemlo {

TYPE(LotteryRewardsTooltip, Component) {
  Handler("Open", &LotteryRewardsTooltip::Open);
}
TYPE(LotteryEventPossibleChestRewards, Component) {
  Field("_previousStageExists", &LotteryEventPossibleChestRewards::_previousStageExists);
  Field("_nextStageExists", &LotteryEventPossibleChestRewards::_nextStageExists);
  Field("_stage", &LotteryEventPossibleChestRewards::_stage);
  Field("_rewards", &LotteryEventPossibleChestRewards::_rewards).ListOf<ItemSpawner>();
  Handler("NextStage", &LotteryEventPossibleChestRewards::NextStage);
  Handler("PreviousStage", &LotteryEventPossibleChestRewards::PreviousStage);
}

void LotteryRewardsTooltip::Open() {
  auto* tooltips = FindService<Parts::TooltipsManager>();
  const auto corners = Host().Rect().WorldCorners();
  // The tooltip is anchored halfway between corners 1 and 2: (0, 10) and (20, 10) give (10, 10).
  const Vector2 top = (corners[1] + corners[2]) * 0.5f;
  if (_rewards.empty()) {
    tooltips->TextTooltipOpener()->OpenTooltipAtCurrentPanel(top, "T_LOTTERY_NOTHING_FOUND");
    return;
  }
  tooltips->ItemsTooltipOpener()->OpenTooltipAtCurrentPanel(top, ItemConfigs(_rewards.begin(), _rewards.end()));
}

void LotteryEventPossibleChestRewards::Setup(const StaticLotteryEvent& event) {
  const auto chest = ChestsDataProvider::GetChest(event.ChestId);
  // Without a chest nothing is changed, so the previous event's stages stay on display.
  if (!chest) return;
  // All three members must be set before SetupStage, because GetRewards reads them.
  _eventId = event.Key;
  _quantities = StaticChestExtensions::StagesItemQuantities(*chest);
  _itemIds = chest->ItemRewards;
  SetupStage(0);
}

void LotteryEventPossibleChestRewards::SetupStage(std::int32_t displayedStageIndex) {
  _displayedStageIndex = displayedStageIndex;
  std::size_t stages = 0;
  // Each item has its own list of quantities by stage, and the longest one decides the count.
  // Lists of 3 and 5 entries make 5 stages, so index 4 is the last. Without any lists both
  // switches are off.
  for (const auto& quantities : _quantities) stages = std::max(stages, quantities.size());
  _previousStageExists = displayedStageIndex > 0;
  _nextStageExists = displayedStageIndex + 1 < static_cast<std::int32_t>(stages);
  _stage->SetText(displayedStageIndex + 1);
  RebuildRewards(*_rewards, GetRewards(displayedStageIndex));
}

// Pairs ids and quantities by position and ignores a surplus in either list. An item is left out
// if its list ends before this stage or its quantity is not positive. A negative index becomes a
// huge unsigned number and finds no items.
Configs LotteryEventPossibleChestRewards::GetRewards(std::int32_t displayedStageIndex) const {
  const auto stage = static_cast<std::size_t>(displayedStageIndex);
  Configs rewards;
  for (std::size_t item = 0; item < std::min(_itemIds.size(), _quantities.size()); ++item) {
    if (stage >= _quantities[item].size() || _quantities[item][stage] <= 0) continue;
    rewards.push_back(std::make_shared<ItemConfig>(_itemIds[item], _quantities[item][stage]));
  }
  const auto& resources = GameServices::StaticData()->StaticItems->GetWrappedResourcesData();
  return UnwrapLotteryEventPoints(ItemConfigUtils::UnwrapResources(rewards, resources, true),
                                  LotteryEventsDataProvider::StaticEvent(_eventId).get());
}

void LotteryEventPossibleChestRewards::NextStage() {
  // The switch keeps the index in range, so a call at the last stage does nothing.
  if (_nextStageExists) SetupStage(_displayedStageIndex + 1);
}
void LotteryEventPossibleChestRewards::PreviousStage() {
  if (_previousStageExists) SetupStage(_displayedStageIndex - 1);
}

}  // namespace Zemlo
