/*
 * Turns the result of a roll into symbols, coins and texts over the dice, and into the events that
 * release the winnings. OnRollResult hands the result to the panels, picks the symbol to show,
 * raises the energy and shield events and leaves the rest to Give, which opens a panel or releases
 * experience and score. The panels come back later through ShowCritResult. OnRollResultInstant
 * only plays a sound, and RollThreeEffects switches its own effect from the same kind of result.
 */
#include "game/battle/roll/results/RewardsPresenter.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/battle/roll/RaiseEvent.h"
#include "game/battle/roll/results/RewardPresenters.h"
#include "game/battle/roll/results/RewardSounds.h"
#include "game/flow/GameServices.h"
#include "game/shell/contracts/ShellUpdateEvents.h"
#include "game/shell/panels/PanelsManager.h"
#include "parts/core/counters/PlayerStats.h"

namespace Zemlo {

TYPE(RewardsPresenter, Component) {
  Field("_slots", &RewardsPresenter::_slots);
  Field("_amounts", &RewardsPresenter::_amounts);
  Field("_animationStartPosition", &RewardsPresenter::_animationStartPosition);
  Field("_smallCoins", &RewardsPresenter::_smallCoins);
  Field("_bigCoins", &RewardsPresenter::_bigCoins);
  Field("_critRewardPresenter", &RewardsPresenter::_critRewardPresenter);
  // Without this presenter an attack shows its plain symbol, and its winnings are released by the
  // instant call.
  Field("_attackRewardPresenter", &RewardsPresenter::_attackRewardPresenter).Optional();
  Field("_strictBigXpRecognition", &RewardsPresenter::_strictBigXpRecognition);
  Field("_rewardSounds", &RewardsPresenter::_rewardSounds).Optional();
  Field("_isDamageCapped", &RewardsPresenter::_isDamageCapped);
  Handler("OnRollResultInstant", &RewardsPresenter::OnRollResultInstant);
  Handler("OnRollResult", &RewardsPresenter::OnRollResult);
}
static const SwitchStates rewardsPresenterSlots(typeid(RewardsPresenter), "_slots", StatesOf<RollSlotType>());
TYPE(RollThreeEffects, Component) {
  Field("_slots", &RollThreeEffects::_slots);
  Handler("OnRollResult", &RollThreeEffects::OnRollResult);
}

namespace {

int CountOf(const RollResultEventData& data, RollSlotType symbol) {
  return static_cast<int>(std::ranges::count(data.Slots, symbol));
}

// A training reports an attack once more for its minigame.
bool IsRepeated(const RollResultEventData& data) {
  return data.RewardType == RollSlotType::Attack && !data.IsInstantCall;
}

// Restarts the effect of a positive number.
void ShowCoins(const Ref<MultiSwitch>& coins, int count) {
  // A count of 0 leaves the switch as it is; OnDisable is what sets it back to 0.
  if (count == 0) return;
  coins->SetState(0);
  coins->SetState(count);
}

}  // namespace

bool RewardsPresenter::HasGiftToSend() {
  // A missing selection and an empty one both mean that there is no gift.
  const auto& gifts = Live().GiftSelect;
  return gifts && !gifts->Value().empty();
}

// Blanks the symbol and both coin effects, so that enabling the object again does not show the
// previous roll. The amount texts keep their last value.
void RewardsPresenter::OnDisable() {
  _slots->SetState(0);
  _smallCoins->SetState(0);
  _bigCoins->SetState(0);
}

Vector2 RewardsPresenter::StartPoint() const {
  return _animationStartPosition->Rect().WorldPosition();
}

void RewardsPresenter::OnRollResultInstant(const Result& data) {
  // A reward whose symbol is not among the slots has a count of 0 and is played as one.
  if (data && _rewardSounds && !IsRepeated(*data))
    _rewardSounds->Play(data->RewardType, std::max(1, CountOf(*data, data->RewardType)));
}

void RewardsPresenter::OnRollResult(const Result& data) {
  if (!data) {
    _slots->SetState(0);
    return;
  }
  Services::Log()->Info("presenting events");
  // The panels receive the result before ShouldBeCalled and Show are called on them below.
  SetupPanels(data);
  const RollSlotType type = ShownType(*data);
  // The attack presenter's own information replaces the symbol, so the switch goes to 0 here.
  if (type == RollSlotType::Attack && _attackRewardPresenter && _attackRewardPresenter->ShouldBeCalled()) {
    _attackRewardPresenter->ShowRewardInfo();
    _slots->SetState(0);
  } else {
    _slots->SetState(type);
  }
  ShowCoins(_smallCoins, CountOf(*data, RollSlotType::Xp));
  ShowCoins(_bigCoins, CountOf(*data, RollSlotType::BigXp));
  ShowAmount(data->Value);

  // Shields are released with each result, energy only if the roll brought no level up.
  if (!data->WasLevelUp) RaiseEvent<EnergyUpdateExecute>(data->UpdateNumber, StartPoint());
  RaiseEvent<ShieldsUpdateExecute>(data->UpdateNumber, StartPoint());
  // A missing uncapped value counts as 0 and clears the flag, while 500 sets it. If Give returns
  // false, the flag keeps its earlier state.
  if (Give(*data, type)) _isDamageCapped = data->UncappedValue().value_or(0) > 0;
}

void RewardsPresenter::SetupPanels(const Result& data) {
  // The panels may answer long after this call, hence the WhileAlive wrappers. The crit panel
  // passes the score it has won; the attack callback carries the value of this result, captured
  // now.
  _critRewardPresenter->Setup(data, WhileAlive(this, [this](std::int64_t wonScore) { ShowCritResult(wonScore); }));
  if (!_attackRewardPresenter) return;
  _attackRewardPresenter->Setup(*data, WhileAlive(this, [this, score = data->Value] { ShowCritResult(score); }));
}

RollSlotType RewardsPresenter::ShownType(const RollResultEventData& data) const {
  // In strict mode BigXp, BigXp, Xp counts 2 of 3 slots and is shown as Xp. The data itself is not
  // changed, so the big coins still show 2.
  const bool isWeak = data.RewardType == RollSlotType::BigXp && _strictBigXpRecognition &&
                      CountOf(data, RollSlotType::BigXp) != std::ssize(data.Slots);
  return isWeak ? RollSlotType::Xp : data.RewardType;
}

void RewardsPresenter::ShowAmount(std::int64_t amount) {
  for (const Ref<TextSetter>& text : _amounts) text->SetText(amount);
}

bool RewardsPresenter::Give(const RollResultEventData& data, RollSlotType type) {
  if (type == RollSlotType::Attack) {
    // An attack is reported twice, and just one of the two calls acts. With a panel, the later
    // call opens it and the instant one does nothing; without a panel, the instant call releases
    // the winnings and the later one does nothing.
    const bool hasPanel = _attackRewardPresenter && _attackRewardPresenter->ShouldBeCalled();
    if (hasPanel && !data.IsInstantCall) _attackRewardPresenter->Show();
    if (!hasPanel && data.IsInstantCall) ReleaseXpAndScore(data);
  } else if (type == RollSlotType::Gift) {
    if (!HasGiftToSend()) {
      Services::Log()->Warning("no gift to send");
      return false;
    }
    PanelsManager::Show(PanelType::GiftSend);
  } else if (type != RollSlotType::Crit) {
    ReleaseXpAndScore(data);
  } else if (!data.IsInstantCall && (!data.BattleId || !_critRewardPresenter->Show())) {
    // Reached if the result has no battle, in which case Show is not called, or if Show returns
    // false. An instant crit call does not get here and releases nothing.
    ReleaseXpAndScore(data);  // otherwise the crit panel does it
  }
  return true;
}

void RewardsPresenter::ReleaseXpAndScore(const RollResultEventData& data) {
  RaiseEvent<XpUpdateExecute>(data.UpdateNumber, StartPoint());
  RaiseEvent<ScoreUpdateExecute>(data.UpdateNumber, StartPoint(), data.Value);
}

void RewardsPresenter::ShowCritResult(std::int64_t amount) {
  // WhileAlive covers a destroyed object, this check one that is merely inactive: OnDisable has
  // blanked the symbol, and a late panel must not bring it back.
  if (amount <= 0 || !Host().IsActiveInHierarchy()) return;
  _slots->SetState(RollSlotType::Attack);
  ShowAmount(amount);
}

void RollThreeEffects::OnDisable() {
  _slots->SetState(RollSlotType::None);
}

void RollThreeEffects::OnRollResult(const RewardsPresenter::Result& data) {
  // Leaves before the reset below, so that the effect started by the instant call of an attack is
  // not cut off by its repetition.
  if (data && IsRepeated(*data)) return;
  Services::Log()->Info("presenting events");
  _slots->SetState(RollSlotType::None);  // so that the same effect plays again
  if (data && data->IsInstantCall) _slots->SetState(data->RewardType);
}

}  // namespace Zemlo
