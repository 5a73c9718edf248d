/*
 * Lists the gifts and season pass rewards that can add attack points to a line, and opens or
 * closes that list on a tap. Setup stores the battle and line, closes the list and calls Refresh,
 * which asks the battle logic whether points may be used, collects both sources and rebuilds the
 * slots. Each slot then handles its own tap. The button state follows from the same data, so it is
 * off when there is nothing to offer.
 */
#include "game/battle/panels/attack_points/AttackPointsTooltip.h"

#include "framework/ui/lists/slots/ScrolledSlots.h"
#include "game/battle/panels/attack_points/AttackPointsSlot.h"
#include "game/config/StaticData.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/gifts/GiftsInventory.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/shell/overlays/ErrorNotifier.h"

namespace Zemlo {

TYPE(AttackPointsTooltip, Component) {
  Field("_buttonSwitch", &AttackPointsTooltip::_buttonSwitch);
  Field("_attackPointsContentSwitch", &AttackPointsTooltip::_attackPointsContentSwitch);
  Field("_gifts", &AttackPointsTooltip::_gifts).ListOf<AttackPointsSlot>();
  Field("_seasonPass", &AttackPointsTooltip::_seasonPass).ListOf<AttackPointsSlot>();
  Handler("UseAttackPoints", &AttackPointsTooltip::UseAttackPoints);
}

namespace {

struct TierReward {
  std::shared_ptr<SeasonPassTier> Tier;
  bool IsPremium = false;
};

std::vector<TierReward> AttackTiers() {
  const Root& root = Live();
  const auto pass = root.Player ? root.Player->SeasonPassData : nullptr;
  if (!pass) return {};
  // Without a running season the tiers are looked up under number 0.
  auto tiers = GameServices::StaticData()->StaticSeasonPass->Get(root.Season ? root.Season->No.Value() : 0);
  std::ranges::stable_sort(tiers, {}, &SeasonPassTier::No);

  std::vector<TierReward> rewards;
  for (const std::shared_ptr<SeasonPassTier>& tier : tiers) {
    // Tiers beyond the player's points are left out, but while the points have not been sent no
    // tier is dropped for that reason.
    if (!tier || (pass->Points.IsSent() && pass->Points.Value() < tier->Points)) continue;
    // A tier can give two entries, the free one before the premium one. Premium entries are listed
    // even without the premium pass, because the slot shows them as locked.
    for (const bool premium : {false, true}) {
      if (AttackPointsSlot::PointsOf(*tier, premium) > 0 && !pass->IsTaken(tier->No, premium)) {
        rewards.push_back({tier, premium});
      }
    }
  }
  return rewards;
}

}  // namespace

void AttackPointsTooltip::Setup(std::int64_t battleId, std::int32_t lineIndex) {
  _battleId = battleId;
  _lineIndex = lineIndex;
  SetVisible(false);
  Refresh();
}

bool AttackPointsTooltip::CanUse() const {
  return GameServices::BattleLogic()->ShowAttackPoints(_battleId, _lineIndex);
}

void AttackPointsTooltip::Refresh() {
  // Returns before anything is collected, so the slots keep their old content behind the closed
  // list.
  if (!CanUse()) {
    _buttonSwitch->SetState(0);
    SetVisible(false);
    return;
  }
  const auto gifts = GameServices::Game()->GiftsInventory->GetAttackGifts(GameServices::GetCurrentTimestamp());
  const auto tiers = AttackTiers();
  _gifts->RebuildSlots<AttackPointsSlot>(
      gifts, [&](AttackPointsSlot& slot, const auto& gift) { slot.Setup(_battleId, gift); });
  _seasonPass->RebuildSlots<AttackPointsSlot>(
      tiers, [&](AttackPointsSlot& slot, const auto& reward) { slot.Setup(_battleId, reward.Tier, reward.IsPremium); });
  const bool isEmpty = gifts.empty() && tiers.empty();
  _buttonSwitch->SetState(!isEmpty);
  // Closes an open list whose last entry is gone, but never opens one, since that is left to the
  // tap.
  if (isEmpty) SetVisible(false);
}

void AttackPointsTooltip::UseAttackPoints() {
  // An open list can be closed at any time; CanUse matters only for opening it.
  if (Visible() || CanUse()) {  // the line may have ended while the list was open
    SetVisible(!Visible());
  } else {
    ErrorNotifier::ShowAlert("I_CANT_USE_GIFT_AT_NOT_MY_LINE");
  }
}

}  // namespace Zemlo
