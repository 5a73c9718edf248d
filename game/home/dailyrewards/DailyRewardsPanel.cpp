/*
 * Shows the week of login rewards that holds the player's next day and lets the player collect it.
 * The last claimed day selects the week and the state of each display. A claim goes to the server,
 * and a good answer is held back while two animations run in turn, the collecting and the closing.
 * Only then are the rewards released and the panel closed. Updates of the player refresh the timer
 * and, if no claim is under way, redraw the week when claiming becomes possible or stops being so.
 */
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/config/StaticData.h"
#include "game/config/shop/StaticShops.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/player/PlayerActions.h"
#include "game/home/dailyrewards/DailyRewardDisplay.h"
#include "game/shell/contracts/HeldRewards.h"
#include "game/shell/panels/HomePopup.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// The rewards for logging in on successive days, seven at a time. The player collects one a day.
class DailyRewardsPanel : public ListeningTo<HomePopup, Player> {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override;
  void OnEvent(Player&) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct DailyRewardsPanelType;
  static constexpr int DAILY_BONUSES_LENGTH = 7;

  void ShowDays();
  void ShowTimer();
  void SetupRewards(const std::vector<std::shared_ptr<DailyLoginReward>>& rewards);
  void ShowPage(const std::vector<DailyRewardSlot>& slots, int nextDay);
  void CloseBecauseOf(const std::string& error);
  void Claim();
  void TryClaimDay(int index);
  void OnClaimAnswered(RequestOutcome outcome);
  void AnimateClose() { _animator->SetBool("Close", true); }
  void OnCloseAnimationEnd() { StartSequence(ReleaseAndClose()); }
  Sequence ReleaseAndClose();

  std::vector<Ref<DailyRewardDisplay>> _rewards;
  Ref<GenericTimerBehaviour> _timer;
  Ref<Animator> _animator;
  BoolMultiSwitchProperty _canClaim;

  bool _isClaiming = false;  // stays set after a success, so that a reward is claimed once
  int _currentDay = 0;       // index of the display to claim
  HeldRewards _held;
};

TYPE(DailyRewardsPanel, HomePopup) {
  Field("_rewards", &DailyRewardsPanel::_rewards);
  Field("_timer", &DailyRewardsPanel::_timer);
  Field("_animator", &DailyRewardsPanel::_animator);
  Field("_canClaim", &DailyRewardsPanel::_canClaim);
  Handler("Claim", &DailyRewardsPanel::Claim);
  Handler("TryClaimDay", &DailyRewardsPanel::TryClaimDay);
  Handler("OnCloseAnimationEnd", &DailyRewardsPanel::OnCloseAnimationEnd);
}

namespace {

const Player* Me() {
  return Live().Player.get();
}

// False until the server has sent the flag, so a value not yet received never counts as an
// unclaimed reward.
bool CanClaimToday() {
  const Player* me = Me();
  return me != nullptr && me->DailyRewardTaken.IsSent() && !me->DailyRewardTaken.Value();
}

}  // namespace

void DailyRewardsPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  HomePopup::Setup(config, tabIndex);
  // The flag survives a claim, so a panel that is set up again needs it cleared to accept the next
  // one.
  _isClaiming = false;
  ShowDays();
}

// A new day may begin while the panel is open.
void DailyRewardsPanel::OnEvent(Player&) {
  ShowTimer();
  // The claim itself changes the player's data, and a redraw then would disturb the collect
  // animation. Otherwise _canClaim tells what the board shows now, and equal values mean that it
  // is up to date.
  if (_isClaiming || _canClaim.Value() == CanClaimToday()) return;
  // The displays are switched off so that ShowPage switches them on again. That runs their
  // OnEnable, which gives the animators the new states.
  for (const Ref<DailyRewardDisplay>& reward : _rewards) reward->Host().SetActive(false);
  ShowDays();
  // The panel stays enabled here, so its own OnEnable does not set the day. The animator counts
  // from 1.
  _animator->SetInt("Day", _currentDay + 1);
}

void DailyRewardsPanel::ShowDays() {
  _canClaim = CanClaimToday();
  const auto rewards = GameServices::StaticData()->DailyLoginRewards->Value();
  if (rewards.empty()) {
    Services::Log()->Warning("No daily bonuses defined, closing panel");
    Close();
    return;
  }
  ShowTimer();
  SetupRewards(rewards);
}

void DailyRewardsPanel::ShowTimer() {
  const Player* me = Me();
  // Until the reload time has been sent, the timer is left alone.
  if (me != nullptr && me->DailyReloadTimestamp.IsSent()) {
    _timer->SetTimer(GameServices::GetCurrentTimestamp, me->DailyReloadTimestamp.Value());
  }
}

void DailyRewardsPanel::SetupRewards(const std::vector<std::shared_ptr<DailyLoginReward>>& rewards) {
  const int count = static_cast<int>(rewards.size());
  int lastDay = Me() == nullptr ? 0 : Me()->LastClaimedDailyRewardDay.Value();
  // Rounds down to the start of a week. With 28 rewards, 9 claimed days give 9 - 2 = 7, so indices
  // 7 to 13 are shown. After day 7 the start is already 7, the next week. After day 28 it is 0.
  const int start = lastDay < count ? lastDay - lastDay % DAILY_BONUSES_LENGTH : 0;
  // Whole weeks are required. With 10 rewards and 8 claimed days the start is 7, and 14 exceeds
  // 10, so the panel closes.
  if (start + DAILY_BONUSES_LENGTH > count) {
    CloseBecauseOf(Format("Wrong daily bonus settings, requesting at index: {0}, but only {1} present", start, count));
    return;
  }
  if (lastDay > count) {
    CloseBecauseOf(Format("Wrong lastBonusNo: {0}, but only {1} present", lastDay, count));
    return;
  }
  // Done after the start is chosen and the range checked. Without it the first week would be shown
  // as claimed in full instead of open again.
  if (lastDay == count) lastDay = 0;  // the cycle starts again

  std::vector<DailyRewardSlot> slots;
  for (int index = start; index < start + DAILY_BONUSES_LENGTH; ++index) {
    using enum DailyRewardSlot::SlotState;
    const auto& reward = rewards[static_cast<std::size_t>(index)];
    // The state follows the reward's own Day, not its index. After 9 claimed days, days 8 and 9
    // are Claimed and day 10 is ToClaimToday. If today's reward is already taken, day 10 is Future
    // with IsNext set.
    const bool isToday = reward->Day == lastDay + 1 && CanClaimToday();
    slots.push_back({reward,
                     reward->Day <= lastDay ? Claimed
                     : isToday              ? ToClaimToday
                                            : Future,
                     index % DAILY_BONUSES_LENGTH + 1, /*IsNext=*/reward->Day == lastDay + 1 && !isToday});
  }
  // The day's place within the week, from 1 to 7: after 9 claimed days it is 9 % 7 + 1 = 3.
  ShowPage(slots, lastDay % DAILY_BONUSES_LENGTH + 1);
}

void DailyRewardsPanel::ShowPage(const std::vector<DailyRewardSlot>& slots, int nextDay) {
  // Too few displays is logged but not fatal: the loop below fills those that exist. Spare
  // displays are switched off.
  if (_rewards.size() < slots.size()) {
    Services::Log()->Error(
        Format("Wrong daily rewards popup settings, requested: {0}, will display: {1}", slots.size(), _rewards.size()));
  }
  for (std::size_t index = 0; index < _rewards.size(); ++index) {
    const bool isUsed = index < slots.size();
    if (isUsed) {
      _rewards[index]->Setup(slots[index]);
      if (slots[index].DayNo == nextDay) _currentDay = static_cast<int>(index);
    }
    // Comes after Setup, because enabling a display hands its stored state to the animator.
    ChangeActive(&_rewards[index]->Host(), isUsed);
  }
}

void DailyRewardsPanel::CloseBecauseOf(const std::string& error) {
  Services::Log()->Error(error);
  Close();
}

void DailyRewardsPanel::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  _animator->SetInt("Day", _currentDay + 1);
  _animator->SetTrigger("Open");
}

void DailyRewardsPanel::OnDisable() {
  _held.Release();  // a forced close
  ListeningWhileEnabled::OnDisable();
}

void DailyRewardsPanel::TryClaimDay(int index) {
  // A tap on another day is ignored without a message.
  if (index == _currentDay && CanClaimToday()) Claim();
}

void DailyRewardsPanel::Claim() {
  if (_isClaiming) return;
  // Asked again here rather than read from _canClaim, as the player's data may have changed since
  // the board was drawn.
  if (!CanClaimToday()) {
    Services::Log()->Warning("Trying to claim already claimed daily rewards");
    Close();
    return;
  }
  // Set before the request, so neither a second tap nor an update of the player interferes while
  // the answer is awaited.
  _isClaiming = true;
  GameServices::Game()->PlayerActions->ClaimDailyRewards(
      WhileAlive(this, [this](RequestOutcome outcome) { OnClaimAnswered(outcome); }));
}

void DailyRewardsPanel::OnClaimAnswered(RequestOutcome outcome) {
  // A failed claim closes the panel with nothing held.
  if (!outcome) {
    Close();
    return;
  }
  if (!IsRunning()) return;  // the player has closed the panel, so the counters may change at once
  // Held before the animation starts, so that the rewards are released only at its end.
  _held = HeldRewards(*outcome.Answer);
  _animator->SetBool("Collect", true);
  // The day that finishes its animation starts the closing one, whose end calls
  // OnCloseAnimationEnd.
  for (const Ref<DailyRewardDisplay>& reward : _rewards) reward->OnClaim(WhileAlive(this, [this] { AnimateClose(); }));
}

Sequence DailyRewardsPanel::ReleaseAndClose() {
  // Waits as long as the level-up panel is shown, so the release happens after it.
  co_await Until([] { return !PanelsManager::IsPanelShowed(PanelType::LevelUp); });
  // Released from the place of the collected day. This must precede Close, since disabling the
  // panel releases whatever is still held without a position.
  _held.Release(_rewards[static_cast<std::size_t>(_currentDay)]->Host().Rect().WorldPosition());
  Close();
}

}  // namespace Zemlo
