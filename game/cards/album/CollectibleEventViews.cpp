/*
 * Shows a collectible event with its progress and rewards. CollectibleEventProgress sums up the
 * event's sets for one player; CollectibleEventBehaviour hands it to CollectibleEventMilestones,
 * which draws the progress and sets up the milestones from it. Whether a reached milestone can
 * still be claimed is not stored with the progress: it depends on a gift with the same threshold
 * waiting in the live model.
 */
#include "game/cards/album/CollectibleEventViews.h"

#include <algorithm>

#include "framework/assets/views/AssetImage.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/SlotsWithDifferentTemplates.h"
#include "framework/ui/progress/ProgressBarBase.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleEvents.h"
#include "game/cards/core/model/CollectibleEvents.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/cards/views/set/CollectibleSetProgress.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/home/gifts/GiftCollectingStrategy.h"
#include "game/model/Root.h"
#include "game/shell/items/ItemSpawner.h"
#include "parts/core/gifts/Gift.h"
#include "parts/core/gifts/Gifts.h"
#include "parts/view/tooltips/TooltipsManager.h"

namespace Zemlo {

using CardMilestoneState = CollectibleEventMilestone::MilestoneState;
ENUM(CardMilestoneState, Inactive, NotReached, ToClaim, Claimed);
using CardEventProgressScope = CollectibleEventMilestones::ProgressScope;
ENUM(CardEventProgressScope, NextThreshold, Global);

TYPE(CollectibleEventMilestone, Component) {
  Field("_state", &CollectibleEventMilestone::_state);
  Field("_rewardsCount", &CollectibleEventMilestone::_rewardsCount);
  Field("_singleReward", &CollectibleEventMilestone::_singleReward).Optional();
  Field("_pointsNeeded", &CollectibleEventMilestone::_pointsNeeded);
  Handler("Claim", &CollectibleEventMilestone::Claim);
  Handler("ShowRewards", &CollectibleEventMilestone::ShowRewards);
}
TYPE(CollectibleEventMilestones, Component) {
  Field("_isCompleted", &CollectibleEventMilestones::_isCompleted);
  Field("_allRewardsClaimed", &CollectibleEventMilestones::_allRewardsClaimed);
  Field("_milestonesCount", &CollectibleEventMilestones::_milestonesCount);
  Field("_highlightedPrize", &CollectibleEventMilestones::_highlightedPrize).Optional();
  Field("_milestones", &CollectibleEventMilestones::_milestones).Optional();
  Field("_templates", &CollectibleEventMilestones::_templates);
  Field("_progressBar", &CollectibleEventMilestones::_progressBar).Optional();
  Field("_progressValue", &CollectibleEventMilestones::_progressValue);
  Field("_progressScope", &CollectibleEventMilestones::_progressScope);
}
TYPE(CollectibleEventBehaviour, Component) {
  Field("_enabled", &CollectibleEventBehaviour::_enabled);
  Field("_state", &CollectibleEventBehaviour::_state);
  Field("_title", &CollectibleEventBehaviour::_title);
  Field("_mainAsset", &CollectibleEventBehaviour::_mainAsset).Optional();
  Field("_timer", &CollectibleEventBehaviour::_timer).Optional();
  Field("_milestones", &CollectibleEventBehaviour::_milestones).Optional();
  Event("_onClicked", &CollectibleEventBehaviour::_onClicked);
  Handler("OnClicked", &CollectibleEventBehaviour::OnClicked);
}

namespace {

std::shared_ptr<StaticCollectibleEventReward> FindMilestones(std::uint64_t rewardsId) {
  return CollectiblesDataProvider::StaticCollectibleEventRewards().Get(rewardsId);
}

// Finds the waiting gifts that may belong to the event. A gift that names no event, with an id of
// 0, is kept as well.
Gifts::List CardEventGifts(std::uint64_t eventId) {
  const Root& root = Live();
  if (!root.Gifts) return {};
  auto gifts = root.Gifts->GetGifts(GiftGroup::CardEvent);
  std::erase_if(gifts, [&](const auto& gift) {
    const std::uint64_t id = GiftsExtensions::CollectibleEventId(gift.get());
    return id != 0 && id != eventId;  // an earlier event has the same thresholds
  });
  return gifts;
}

}  // namespace

CollectibleEventProgress::CollectibleEventProgress(std::uint64_t collectibleEventId, std::int64_t playerId)
    : CollectibleEventId(collectibleEventId), PlayerId(playerId) {
  const auto event = FindCardEvent(collectibleEventId);
  const auto setIds = event ? event->SetIds() : std::vector<std::uint64_t>();
  // The loop can only turn this off, so it starts as false for an unknown event or one without
  // sets, which would otherwise pass as completed.
  IsCompleted = !setIds.empty();
  for (const std::uint64_t id : setIds) {
    // Sets with 5 of 9 and 9 of 9 cards add up to 14 of 18, and the unfinished one keeps the event
    // from being completed.
    const CollectibleSetProgress set(playerId, id);
    UniqueCollected += static_cast<std::uint32_t>(set.UniqueCollected());
    ToCollect += static_cast<std::uint32_t>(set.Size());
    IsCompleted = IsCompleted && set.IsCompleted();
  }
}

// A milestone.

void CollectibleEventMilestone::Setup(std::uint64_t rewardsId, std::int32_t milestoneIndex,
                                      const CollectibleEventProgress& progress) {
  const auto rewards = FindMilestones(rewardsId);
  // The index is -1 when SetupHighlightedPrize finds a config without milestones, and the default
  // is shown then too.
  if (!rewards || milestoneIndex < 0) {
    SetupDefault();
    return;
  }
  const std::uint64_t threshold = rewards->GetMilestone(milestoneIndex)->Threshold;
  const auto gifts = CardEventGifts(progress.CollectibleEventId);
  const auto gift =
      std::ranges::find_if(gifts, [&](const auto& one) { return one->MilestonePointsThreshold.Value() == threshold; });
  // The order matters from here on: GetState reads _gift, and SetupRewards reads _state.
  _gift = gift == gifts.end() ? nullptr : *gift;
  _state = GetState(progress.UniqueCollected, threshold);
  _pointsNeeded->SetText(threshold);
  SetupRewards(rewards->GetMilestoneReward(milestoneIndex));
}

// With a threshold of 10, 9 cards give NotReached. From 10 on it is ToClaim while the gift waits,
// and Claimed when there is none.
CollectibleEventMilestone::MilestoneState CollectibleEventMilestone::GetState(std::uint64_t collected,
                                                                              std::uint64_t threshold) const {
  if (collected < threshold) return MilestoneState::NotReached;
  return _gift ? MilestoneState::ToClaim : MilestoneState::Claimed;
}

void CollectibleEventMilestone::SetupRewards(const Configs& items) {
  _items = items;
  // The cap lets the switch tell none, one and several apart: 5 items give 2.
  _rewardsCount = std::min(static_cast<int>(items.size()), 2);
  if (!_singleReward || items.empty()) return;
  // The item itself carries the mark, so it is set before the item is handed to the view.
  items.front()->IsTaken = _state == MilestoneState::Claimed;
  _singleReward->Setup(items.front());
}

// Opens a tooltip with all the rewards, of which _singleReward shows just the first.
void CollectibleEventMilestone::ShowRewards() {
  auto* tooltips = FindService<Parts::TooltipsManager>();
  if (tooltips != nullptr && !_items.empty())
    tooltips->ItemsTooltipOpener()->OpenTooltipAtCurrentPanel(Host().Rect().WorldPosition(),
                                                              ItemConfigs(_items.begin(), _items.end()), &Host());
}

void CollectibleEventMilestone::Claim() {
  if (!_gift || _state != MilestoneState::ToClaim) return;
  // The state changes before the request goes out, so a second click stops at the check above. The
  // callback passed last puts ToClaim back, bound to the life of this component because the answer
  // may come after it is gone.
  _state = MilestoneState::Claimed;
  GameServices::Game()->GuildActions->CollectGift(
      _gift->Id, std::make_shared<ExtendedGiftCollectingStrategy>(Host().Rect().WorldPosition(), true), {},
      WhileAlive(this, [this] { _state = MilestoneState::ToClaim; }));
}

// All milestones.

void CollectibleEventMilestones::Setup(const CollectibleEventProgress& progress) {
  const auto event = FindCardEvent(progress.CollectibleEventId);
  const auto rewards = event ? FindMilestones(event->RewardsId) : nullptr;
  // Like the rewards count, this stands for none, one or several, not for the real number of
  // milestones.
  _milestonesCount = rewards ? std::min(rewards->GetMilestonesCount(), 2) : 0;
  _isCompleted = progress.IsCompleted;
  _allRewardsClaimed = AllRewardsClaimed(progress);
  SetupProgress(rewards.get(), progress);
  SetupHighlightedPrize(rewards.get(), progress);
  SetupMilestones(rewards.get(), progress);
}

// Another player's progress counts as claimed whatever gifts are waiting. The player's own must be
// completed too, since an empty gift list may just mean that no threshold has been reached yet.
bool CollectibleEventMilestones::AllRewardsClaimed(const CollectibleEventProgress& progress) {
  if (progress.PlayerId != MyPlayerId()) return true;
  return progress.IsCompleted && CardEventGifts(progress.CollectibleEventId).empty();
}

void CollectibleEventMilestones::SetupProgress(const StaticCollectibleEventReward* rewards,
                                               const CollectibleEventProgress& progress) const {
  // Without rewards there are no thresholds to measure between, so the whole progress is shown in
  // either scope.
  if (_progressScope == ProgressScope::Global || rewards == nullptr) {
    if (_progressBar) _progressBar->SetValue(progress.ProgressValue());
    _progressValue->SetText(progress.UniqueCollected, progress.ToCollect);
    return;
  }
  // The progress is counted from the last threshold reached. With thresholds of 10 and 25, 16
  // cards show as 6 of 15, and 30 cards as 5 of 5.
  const std::uint64_t last = rewards->LastReachedThresholdPoints(progress.UniqueCollected);
  const std::uint64_t collected = progress.UniqueCollected - last;
  const auto next = rewards->NextThresholdPoints(progress.UniqueCollected);
  const std::uint64_t needed = next ? *next - last : collected;
  // Past the last threshold the bar is simply full; dividing there would give 0 / 0 if no card has
  // been added since.
  if (_progressBar) _progressBar->SetValue(next ? static_cast<float>(collected) / static_cast<float>(needed) : 1);
  _progressValue->SetText(collected, needed);
}

void CollectibleEventMilestones::SetupHighlightedPrize(StaticCollectibleEventReward* rewards,
                                                       const CollectibleEventProgress& progress) const {
  if (!_highlightedPrize) return;
  if (rewards == nullptr) {
    _highlightedPrize->SetupDefault();
    return;
  }
  // The prize is the last milestone or, in the NextThreshold scope, the next one to reach, which
  // falls back to the last when none is left.
  std::int32_t index = rewards->GetMilestonesCount() - 1;
  if (_progressScope == ProgressScope::NextThreshold)
    index = rewards->NextThresholdIndex(progress.UniqueCollected).value_or(index);
  _highlightedPrize->Setup(rewards->Key, index, progress);
}

void CollectibleEventMilestones::SetupMilestones(StaticCollectibleEventReward* rewards,
                                                 const CollectibleEventProgress& progress) const {
  if (!_milestones) return;
  int count = rewards == nullptr || _progressScope != ProgressScope::Global ? 0 : rewards->GetMilestonesCount();
  // The highlighted prize already shows the last milestone in the Global scope, so 4 milestones
  // leave 3 slots.
  if (_highlightedPrize) count = std::max(count - 1, 0);
  _milestones->RebuildSlots<CollectibleEventMilestone>(
      count,
      [&](CollectibleEventMilestone& slot, int index) {
        // The count is 0 when rewards is null, so the slots are set up only with a config at hand.
        slot.Setup(rewards->Key, index, progress);
        RectTransform& place = slot.Host().Rect();
        const auto max = static_cast<float>(std::max<std::uint64_t>(progress.ToCollect, 1));  // the scale of the bar
        const auto threshold = static_cast<float>(rewards->GetMilestone(index)->Threshold);
        // The slot is anchored at its share of the bar: a threshold of 10 out of 40 cards lies at
        // 0.25, whatever the width of the bar.
        place.SetAnchors({threshold / max, 0}, {threshold / max, 0});
        // With no offset in X the slot sits right on its anchor, while Y stays as the template has
        // it.
        place.SetAnchoredPosition({0, place.AnchoredPosition().Y});
      },
      [this](int index) { return _templates[static_cast<std::size_t>(index) % _templates.size()].Get(); });
}

// An event.

void CollectibleEventBehaviour::Setup(const CollectibleEventProgress* progress) {
  const auto config = progress == nullptr ? nullptr : FindCardEvent(progress->CollectibleEventId);
  // Without progress or a known event only the switch changes, and the other parts keep what they
  // showed before.
  _enabled = config != nullptr;
  if (!config) return;
  _eventId = progress->CollectibleEventId;
  const auto events = CollectiblesDataProvider::CollectibleEvents();
  const auto event = events ? events->Get(_eventId) : nullptr;
  // An event that has a config but is absent from the model counts as finished, and its timer gets
  // an end time of 0.
  _state = event ? event->GetState(GameServices::GetCurrentTimestamp()) : SeasonEventState::Finished;
  _title->SetText(ClientStringsExt::Translate(config->NameTag.Value()));
  if (_mainAsset) _mainAsset->LoadAssetAsync(config->EventCoverAssetId);
  if (_timer) _timer->SetTimer(&GameServices::GetCurrentTimestamp, event ? event->EndTimestamp.Value() : 0);
  if (_milestones) _milestones->Setup(*progress);
}

}  // namespace Zemlo
