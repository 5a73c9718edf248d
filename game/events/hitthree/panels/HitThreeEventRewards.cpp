/*
 * Shows an event's milestones as a track and lets the player collect their gifts.
 * HitThreeEventRewards gives each milestone before the last a slot, hands the last to the big
 * prize and scrolls to the one the player is working towards. A slot works out its state from the
 * points and from whether a gift exists for its threshold. A claim changes the slot at once, and
 * the server's answer then refreshes it from the data.
 */
#include "game/events/hitthree/panels/HitThreeEventRewards.h"

#include <algorithm>

#include "engine/controls/ScrollView.h"
#include "engine/ui/graphic/Graphic.h"
#include "framework/core/engine/ScrollRectExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/ScrolledSlots.h"
#include "framework/ui/progress/ProgressBarBase.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/events/hitthree/logic/HitThreeLogic.h"
#include "game/events/hitthree/model/HitThreeDataProvider.h"
#include "game/events/hitthree/widgets/HitThreeWidgets.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/home/gifts/GiftCollectingStrategy.h"
#include "game/shell/contracts/HeldRewards.h"
#include "game/shell/items/ItemExtensions.h"
#include "game/shell/items/ItemSpawner.h"

namespace Zemlo {

TYPE(HitThreeEventRewardSlot, Component) {
  Field("_rewards", &HitThreeEventRewardSlot::_rewards);
  Field("_rewardsClaimedAnimationInitialPosition", &HitThreeEventRewardSlot::_rewardsClaimedAnimationInitialPosition);
  Field("_claimRewardButtonShowSwitch", &HitThreeEventRewardSlot::_claimRewardButtonShowSwitch);
  Field("_unlockedSwitch", &HitThreeEventRewardSlot::_unlockedSwitch).Optional();
  Field("_progressBarTierSlider", &HitThreeEventRewardSlot::_progressBarTierSlider).Optional();
  Field("_progressBarTierColor", &HitThreeEventRewardSlot::_progressBarTierColor).Optional();
  Field("_unlockedIconTypeSwitch", &HitThreeEventRewardSlot::_unlockedIconTypeSwitch).Optional();
  Field("_rewardsVisibleSwitch", &HitThreeEventRewardSlot::_rewardsVisibleSwitch).Optional();
  Field("_colors", &HitThreeEventRewardSlot::_colors).Optional();
  Field("_currencyIcon", &HitThreeEventRewardSlot::_currencyIcon).Optional();
  Field("_threshold", &HitThreeEventRewardSlot::_threshold).Optional();
  Field("_rewardName", &HitThreeEventRewardSlot::_rewardName).Optional();
  Handler("ClaimReward", &HitThreeEventRewardSlot::ClaimReward);
}
static const SwitchStates hitThreeEventRewardSlotUnlockedIconTypeSwitch(typeid(HitThreeEventRewardSlot),
                                                                        "_unlockedIconTypeSwitch",
                                                                        StatesOf<RollSlotType>());
TYPE(HitThreeEventRewards, Component) {
  Field("_rewards", &HitThreeEventRewards::_rewards).ListOf<HitThreeEventRewardSlot>();
  Field("_bigPrize", &HitThreeEventRewards::_bigPrize);
  Field("_scroll", &HitThreeEventRewards::_scroll);
}

namespace {

// An index outside the list gives 0, so SetupProgress can ask for the neighbours of the first and
// the last milestone without checks of its own.
std::uint64_t ThresholdOf(const StaticMilestoneReward& milestones, std::int32_t index) {
  const bool isThere = milestones.Threshold && index >= 0 && index < std::ssize(milestones.Threshold->Value());
  return isThere ? milestones.Threshold->Get(index) : 0;
}

}  // namespace

void HitThreeEventRewardSlot::Setup(std::shared_ptr<StaticHitThreeEvent> event,
                                    std::shared_ptr<StaticHitThreeEventReward> milestones, std::int32_t milestoneIndex,
                                    bool rewardsVisible) {
  // Both are kept, because Refresh reads them again when a claim has been answered.
  _event = std::move(event);
  _milestones = std::move(milestones);
  _milestoneIndex = milestoneIndex;
  _rewardsVisible = rewardsVisible;
  Refresh();
}

void HitThreeEventRewardSlot::Refresh() {
  const std::uint64_t points = HitThreeDataProvider::Points(_event->Key);
  SetupRewards(points);
  SetupProgress(points);
}

void HitThreeEventRewardSlot::SetupRewards(std::uint64_t points) {
  const std::uint64_t threshold = ThresholdOf(*_milestones, _milestoneIndex);
  _gift = HitThreeLogic::GetMilestoneGift(_event->Key, threshold);
  // The gift is asked first, the points only without one. For a threshold of 500 and no gift, 300
  // points mean that it cannot be claimed yet, while 700 mean that the gift has already been
  // taken.
  _giftClaimStatus = _gift                ? ClaimStatus::ReadyToClaim
                     : points < threshold ? ClaimStatus::CannotBeClaimed
                                          : ClaimStatus::Claimed;
  SetStateSafe(_rewardsVisibleSwitch, _rewardsVisible);
  _claimRewardButtonShowSwitch->SetState(_gift != nullptr);
  if (_threshold) _threshold->SetText(threshold);
  SetupRewardSlots();
}

void HitThreeEventRewardSlot::SetupRewardSlots() {
  const Configs rewards = _milestones->GetMilestoneReward(_milestoneIndex);
  auto next = rewards.begin();
  for (const auto& spawner : _rewards) {
    if (!spawner) continue;
    // An empty spawner is skipped before a reward is taken, so it uses none up. Spawners left over
    // get null and are hidden; rewards beyond the last spawner are not shown.
    const auto reward = next == rewards.end() ? nullptr : *next++;
    // The mark is set on the reward before the spawner reads it.
    if (reward) reward->IsTaken = _giftClaimStatus == ClaimStatus::Claimed;
    spawner->Setup(reward);
    spawner->Host().SetActive(reward != nullptr);
  }
  if (!_rewardName) return;
  // One name can describe only a single reward, so several rewards, or none, clear the text.
  _rewardName->ShowTag(rewards.size() == 1 ? ItemNameTag(*rewards.front()) : "");
}

// A tier reaches half way to its neighbours, so the tiers of all slots join into one track. The last one ends at its
// own threshold.
void HitThreeEventRewardSlot::SetupProgress(std::uint64_t points) {
  const std::uint64_t threshold = ThresholdOf(*_milestones, _milestoneIndex);
  const std::uint64_t previous = ThresholdOf(*_milestones, _milestoneIndex - 1);
  // After the last milestone the lookup gives 0, and the maximum turns that into its own
  // threshold. This also keeps the unsigned difference below from wrapping.
  const std::uint64_t next = std::max(threshold, ThresholdOf(*_milestones, _milestoneIndex + 1));
  const bool isReached = points >= threshold;
  SetStateSafe(_unlockedSwitch, isReached);
  if (isReached) SetStateSafe(_unlockedIconTypeSwitch, _event->Type);
  const auto color = Color::Parse(_milestones->Color.Value());
  if (_progressBarTierColor && color) _progressBarTierColor->SetTint(*color);
  if (_progressBarTierSlider) {
    // With thresholds 100, 300 and 600, the middle tier runs from 200 to 450, so 325 points fill
    // half of it. The first tier starts at 0. Thresholds must ascend, because the difference is
    // unsigned.
    const auto start = static_cast<float>(_milestoneIndex == 0 ? 0 : previous + (threshold - previous) / 2);
    const auto end = static_cast<float>(threshold + (next - threshold) / 2);
    // A tier without length, such as a single milestone at 0, counts as full instead of dividing
    // by zero. Points outside the tier give values below 0 or above 1, which are passed on
    // unclamped.
    _progressBarTierSlider->SetValue(end > start ? (static_cast<float>(points) - start) / (end - start) : 1);
  }
  if (_colors) _colors->Setup(_event.get());
  if (_currencyIcon) _currencyIcon->Setup(_event.get());
}

void HitThreeEventRewardSlot::ClaimReward() {
  if (!_gift || _giftClaimStatus == ClaimStatus::Claimed) return;
  // The position is read at the tap and copied into the callback, so the rewards start from there
  // even if the list has scrolled before the answer comes.
  const Vector2 from = _rewardsClaimedAnimationInitialPosition->Rect().WorldPosition();
  const auto onSuccess = [this, from](ServerAnswer answer) {
    HeldRewards(answer).Release(from);
    Refresh();
  };
  // Taking the gift out of the slot first makes a second tap do nothing. The button and the taken
  // marks change before the server answers.
  const std::int64_t id = std::exchange(_gift, nullptr)->Id;
  _giftClaimStatus = ClaimStatus::Claimed;
  _claimRewardButtonShowSwitch->SetState(0);
  SetupRewardSlots();
  // After a failure Refresh looks the gift up again, so the button comes back if the gift is still
  // there. Both callbacks use this slot and are therefore bound to its lifetime.
  GameServices::Game()->GuildActions->CollectGift(id, GiftCollectingStrategy::Default(), WhileAlive(this, onSuccess),
                                                  WhileAlive(this, [this] { Refresh(); }));
}

void HitThreeEventRewards::Setup(std::uint64_t eventId) {
  _eventId = eventId;
  Refresh();
  // The panel may not be active yet, and new slots have their places after two frames.
  if (auto* runner = Services::Core()->CoroutineRunner())
    runner->ScheduleWithFrames(2, WhileAlive(this, [this] { ScrollToCurrent(); }));
}

void HitThreeEventRewards::OnDisable() {
  ListeningWhileEnabled::OnDisable();
  LocalDataManager* localData = GameServices::LocalData();  // null while the game shuts down
  // Notes when the list was last on screen.
  if (localData != nullptr) localData->HitThreeEventGiftsLastSeenTs->Set(GameServices::GetCurrentTimestamp());
}

void HitThreeEventRewards::Refresh() {
  const auto event = HitThreeDataProvider::StaticEvent(_eventId);
  const auto milestones = HitThreeDataProvider::Rewards(event.get());
  const auto count =
      milestones && milestones->Threshold ? static_cast<std::int32_t>(milestones->Threshold->Value().size()) : 0;
  // Without milestones there is no last index, so the widgets stay as they are.
  if (count == 0) return;
  const std::int32_t last = count - 1;
  // When no threshold is left to reach, the last milestone counts as the current one.
  const std::int32_t current = milestones->NextThresholdIndex(HitThreeDataProvider::Points(_eventId)).value_or(last);
  // With five milestones the list holds indexes 0 to 3 and the big prize index 4. If the big prize
  // is current, no slot matches and this stays null.
  _currentMilestoneTransform = nullptr;
  _rewards->RebuildSlots<HitThreeEventRewardSlot>(last, [&](HitThreeEventRewardSlot& slot, int index) {
    // Rewards show up to and including the current milestone; those further on stay hidden.
    slot.Setup(event, milestones, index, /*rewardsVisible=*/current >= index);
    if (index == current) _currentMilestoneTransform = &slot.Host();
  });
  _bigPrize->Setup(event, milestones, last, /*rewardsVisible=*/true);
}

void HitThreeEventRewards::ScrollToCurrent() {
  // Null means that the big prize is current or nothing was built, so the list keeps its position.
  if (!_currentMilestoneTransform) return;
  const float position = ScrollRectExtensions::GetVerticalCenter(*_scroll, *_currentMilestoneTransform);
  _scroll->SetNormalizedPosition({_scroll->NormalizedPosition().X, position});
}

}  // namespace Zemlo
