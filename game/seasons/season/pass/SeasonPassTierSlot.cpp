/*
 * Shows one tier of the season pass with its free and premium rewards, and claims them. The panel
 * calls Setup first and SetupProgressBar afterwards, since the bar also needs the points of the
 * neighbouring tiers. A click checks again whether the reward is due, then TryClaim either claims
 * at once or asks for confirmation when attack points are involved. The final tier is special
 * throughout: it can be earned repeatedly, so its counts, its required points and its bar follow
 * other rules.
 */
#include "game/seasons/season/pass/SeasonPassTierSlot.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/config/rewards/ItemConfigUtils.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/seasons/SeasonActions.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/seasons/season/SeasonData.h"
#include "game/shell/contracts/HeldRewards.h"
#include "game/shell/contracts/configs/UseAttackPointsPanelConfig.h"
#include "game/shell/items/ItemSpawner.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(SeasonPassTierSlot, Component) {
  Field("_required", &SeasonPassTierSlot::_required);
  Field("_normalRewards", &SeasonPassTierSlot::_normalRewards);
  Field("_premiumRewards", &SeasonPassTierSlot::_premiumRewards);
  Field("_claimNormalSwitch", &SeasonPassTierSlot::_claimNormalSwitch);
  Field("_claimPremiumSwitch", &SeasonPassTierSlot::_claimPremiumSwitch);
  Field("_lockSwitch", &SeasonPassTierSlot::_lockSwitch);
  Field("_reachedSwitch", &SeasonPassTierSlot::_reachedSwitch);
  Field("_progressBarBackground", &SeasonPassTierSlot::_progressBarBackground);
  Field("_progressBarForeground", &SeasonPassTierSlot::_progressBarForeground);
  Field("_repeatingReward", &SeasonPassTierSlot::_repeatingReward);
  Field("_enteringInfiniteRewards", &SeasonPassTierSlot::_enteringInfiniteRewards);
  Field("_claimButtonLabel", &SeasonPassTierSlot::_claimButtonLabel);
  Field("_claimFreeButtonLabel", &SeasonPassTierSlot::_claimFreeButtonLabel);
  Handler("OnClaimNormal", &SeasonPassTierSlot::OnClaimNormal);
  Handler("OnClaimPremium", &SeasonPassTierSlot::OnClaimPremium);
}

namespace {

// A single reward needs no number: 0 and 1 leave the label empty, 3 shows "3".
void ShowRepetitions(TextSetter& label, std::int32_t count) {
  label.SetText(count >= 2 ? std::to_string(count) : "");
}

}  // namespace

void SeasonPassTierSlot::Setup(const TierPtr& tier) {
  _tier = tier;
  if (!tier) return;
  const auto pass = FindMySeasonPass();
  const std::int32_t freeCount = tier->Final ? tier->FinalFreeRewardsToClaim(pass.get()) : 0;
  const std::int32_t premiumCount = tier->Final ? tier->FinalPremiumRewardsToClaim(pass.get()) : 0;

  _required->SetText(tier->Final ? tier->RepeatPoints : tier->Points);
  _claimNormalSwitch->SetState(tier->CanRewardBeClaimed(pass.get(), false));
  _claimPremiumSwitch->SetState(tier->CanRewardBeClaimed(pass.get(), true));
  _lockSwitch->SetState(pass && !HasPremiumPass());
  // The final tier lights up only while a repetition waits to be collected, and goes dark again
  // after the claim. Other tiers stay lit once the player has enough points.
  _reachedSwitch->SetState(tier->Final ? freeCount > 0 || premiumCount > 0
                                       : pass && pass->Points.IsSent() && pass->Points.Value() >= tier->Points);
  ShowRepetitions(*_claimButtonLabel, premiumCount);
  ShowRepetitions(*_claimFreeButtonLabel, freeCount);
  SetupRewards(_normalRewards, Rewards(false), pass && pass->IsTaken(tier->No, false));
  SetupRewards(_premiumRewards, Rewards(true), pass && pass->IsTaken(tier->No, true));
  _repeatingReward = tier->Final;
}

// Needs a tier, so callers check _tier first. A tier without rewards on this side gives an empty
// list.
Configs SeasonPassTierSlot::Rewards(bool premium) const {
  Reward* reward = premium ? _tier->PremiumRewards.get() : _tier->NormalRewards.get();
  return reward == nullptr ? Configs() : reward->Get();
}

// The last reward goes to the first slot.
void SeasonPassTierSlot::SetupRewards(const ItemSlots& slots, const Configs& rewards, bool isTaken) {
  // With rewards A, B, C and two slots, the first slot gets C, the second B, and A is not shown.
  // Missing slots use up no reward, and slots left over are hidden.
  auto next = rewards.rbegin();
  for (const Ref<ItemSpawner>& slot : slots) {
    if (!slot) continue;
    const auto reward = next == rewards.rend() ? nullptr : *next++;
    // Must be set before the slot's Setup receives the reward. It changes the reward object
    // itself, not a copy.
    if (reward) reward->IsTaken = isTaken;
    slot->Setup(reward);
    slot->Host().SetActive(reward != nullptr);
  }
}

void SeasonPassTierSlot::SetupProgressBar(std::int32_t previousTierPoints, std::int32_t nextTierPoints,
                                          std::int32_t points) {
  if (!_tier) return;
  const float share = FilledShare(previousTierPoints, nextTierPoints, points);
  _progressBarForeground->Rect().SetHeight(share * _progressBarBackground->Rect().Height());
  // Turns on halfway between the previous tier and the final one, where this bar also starts to
  // fill: for tiers at 800 and 1000 that is at 900 points.
  _enteringInfiniteRewards = _tier->Final && points >= _tier->Points - (_tier->Points - previousTierPoints) / 2;
}

float SeasonPassTierSlot::FilledShare(std::int32_t previous, std::int32_t next, std::int32_t points) const {
  const std::int32_t own = _tier->Points, excess = points - own;
  // Beyond the final tier the lower half of the bar measures the next repetition and stays at 0.5
  // while one is uncollected. With the tier at 1000 and 500 points per repetition, 1200 points
  // give 200 / 500 / 2 = 0.2. Without repeat points any excess gives 0.5.
  if (_tier->Final && excess >= 1) {
    const auto pass = FindMySeasonPass();
    if (_tier->FinalPremiumRewardsToClaim(pass.get()) > 0 || _tier->FinalFreeRewardsToClaim(pass.get()) > 0)
      return 0.5f;
    const std::int32_t rest = _tier->RepeatPoints > 0 ? excess % _tier->RepeatPoints : excess;
    return std::min(static_cast<float>(rest) / static_cast<float>(std::max(_tier->RepeatPoints, 1)), 1.f) / 2;
  }
  const std::int32_t before = (own - previous) / 2, after = (next - own) / 2;
  // If the previous tier is less than 2 points away, before is 0, and a player exactly on the tier
  // would wrongly get an empty bar without the second condition. These two returns also keep the
  // divisions below from meeting a 0.
  if (points <= own - before && points != own) return 0;
  if (points >= own + after) return 1;
  if (excess == 0) return 0.5f;
  return excess < 0 ? static_cast<float>(points - own + before) / static_cast<float>(before) / 2
                    : static_cast<float>(excess) / static_cast<float>(after) / 2 + 0.5f;
}

void SeasonPassTierSlot::OnClaimNormal() {
  if (_tier && _tier->CanRewardBeClaimed(FindMySeasonPass().get(), false)) TryClaim(false);
}

void SeasonPassTierSlot::OnClaimPremium() {
  // A reached premium reward passes this check without the pass too; the click then leads to the
  // offer.
  if (!_tier || !_tier->CanRewardBeClaimed(FindMySeasonPass().get(), true)) return;
  if (HasPremiumPass()) {
    TryClaim(true);
  } else {
    PanelsManager::Show(PanelType::SeasonPassBuyPanel);
  }
}

// Attack points go to a running battle, so the player has to confirm them.
void SeasonPassTierSlot::TryClaim(bool premium) {
  const auto points = ItemConfigUtils::SumByType<AttackPointsConfig>(Rewards(premium));
  if (!points) {
    Claim(premium);
    return;
  }
  // Checked before asking, as there would be nothing to spend the points on.
  if (!GameServices::BattleLogic()->GetBattleToUseAttackPoints()) {
    ErrorNotifier::ShowAlert("T_THERE_MUST_BE_ACTIVE_BATTLE");
    return;
  }
  // The list may show another tier here by the time the player confirms.
  const auto claim = [this, premium, asked = _tier] {
    // The reward may also have been claimed while the question was open, so both the tier and the
    // claim are checked again.
    if (_tier == asked && asked->CanRewardBeClaimed(FindMySeasonPass().get(), premium)) Claim(premium);
  };
  PanelsManager::Show(
      PanelType::UseAttackPointsPanel,
      std::make_shared<UseAttackPointsPanelConfig>(static_cast<std::int64_t>(points->Amount), WhileAlive(this, claim)));
}

void SeasonPassTierSlot::Claim(bool premium) {
  const ItemSlots& slots = premium ? _premiumRewards : _normalRewards;
  (premium ? _claimPremiumSwitch : _claimNormalSwitch)->SetState(0);
  // The reward looks taken at once, without waiting for the server.
  SetupRewards(slots, Rewards(premium), true);
  const auto first = std::ranges::find_if(slots, [](const auto& slot) { return static_cast<bool>(slot); });
  // The first existing slot is where the rewards start from. Its position is read only when the
  // answer arrives, because the list may have scrolled by then.
  const auto onSuccess = [start = first == slots.end() ? Ref<ItemSpawner>() : *first](ServerAnswer answer) {
    if (start) HeldRewards(answer).Release(start->Host().Rect().WorldPosition());
  };
  // The first number is the free tier to claim and the second the premium one, with 0 for neither:
  // premium tier 7 sends 0 and 7, free tier 7 sends 7 and 0.
  GameServices::Game()->SeasonActions->ClaimSeasonPassRewards(premium ? 0 : _tier->No, premium ? _tier->No : 0,
                                                              WhileAlive(this, onSuccess));
}

}  // namespace Zemlo
