/*
 * Draws one day of the daily rewards and plays its collect animation. Setup fills the widgets and
 * remembers the state, which OnEnable later passes to the animator. OnClaim stores a callback that
 * the end of the animation calls.
 */
#include "game/home/dailyrewards/DailyRewardDisplay.h"

#include "framework/ui/lists/slots/Slots.h"
#include "game/config/shop/StaticShops.h"
#include "game/shell/items/ItemSpawner.h"

namespace Zemlo {

TYPE(DailyRewardDisplay, Component) {
  Field("_rewardSlots", &DailyRewardDisplay::_rewardSlots).ListOf<ItemSpawner>();
  Field("_dayTextSetter", &DailyRewardDisplay::_dayTextSetter);
  Field("_stateSwitch", &DailyRewardDisplay::_stateSwitch);
  Field("_isNextSwitch", &DailyRewardDisplay::_isNextSwitch);
  Field("_rewardsParent", &DailyRewardDisplay::_rewardsParent);
  Field("_scaleAmountForMultipleRewards", &DailyRewardDisplay::_scaleAmountForMultipleRewards);
  Field("_animator", &DailyRewardDisplay::_animator);
  Handler("OnAnimationFinished", &DailyRewardDisplay::OnAnimationFinished);
}

void DailyRewardDisplay::Setup(const DailyRewardSlot& slot) {
  // Setup does not touch the animator, so it has to run before the object is enabled for the
  // animator to get the new state.
  _state = slot.State;
  _stateSwitch->SetState(slot.State);
  _isNextSwitch->SetState(slot.IsNext);
  _dayTextSetter->SetText(slot.DayNo);
  const Configs rewards = slot.Reward->Reward ? slot.Reward->Reward->Get() : Configs();
  _rewardSlots->RebuildSlots<ItemSpawner>(rewards, [&](ItemSpawner& spawner, const auto& reward) {
    // Set before the spawner's Setup, so that the spawner receives a reward already marked.
    reward->IsTaken = slot.State == DailyRewardSlot::SlotState::Claimed;
    spawner.Setup(reward);
  });
  // Applies to two or more rewards; a single reward or none has the scale 1.
  _rewardsParent->Rect().SetScale(rewards.size() > 1 ? _scaleAmountForMultipleRewards : 1);
  // The day to collect overlaps its neighbours.
  if (slot.State == DailyRewardSlot::SlotState::ToClaimToday) Host().SetAsLastSibling();
}

// Enabling an animator resets its parameters.
void DailyRewardDisplay::OnEnable() {
  _animator->SetInt("CollectedState", static_cast<int>(_state));
}

void DailyRewardDisplay::OnClaim(std::function<void()> onFinished) {
  _onClaimAnimationFinished = std::move(onFinished);
  _animator->SetTrigger("Collect");
}

void DailyRewardDisplay::OnAnimationFinished() {
  // The callback is taken out before it is called, so a repeated end of the animation does
  // nothing.
  if (const auto onFinished = std::exchange(_onClaimAnimationFinished, nullptr)) onFinished();
}

}  // namespace Zemlo
