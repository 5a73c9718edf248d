/*
 * Shows one amount of attack points and turns a tap into the request that claims it. Both Setup
 * overloads store the battle id, draw the amount through Show and leave a closure in _onUse, which
 * collects a gift or claims a season pass tier. OnClickUse checks that the battle has time left
 * and then runs the closure. Setup has to come first, since a slot without a closure ignores taps.
 */
#include "game/battle/panels/attack_points/AttackPointsSlot.h"

#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/seasons/SeasonActions.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

TYPE(AttackPointsSlot, Component) {
  Field("_reward", &AttackPointsSlot::_reward);
  Field("_seasonPassRewardSwitch", &AttackPointsSlot::_seasonPassRewardSwitch);
  Field("_isLocked", &AttackPointsSlot::_isLocked);
  Handler("OnClickUse", &AttackPointsSlot::OnClickUse);
}

namespace {

std::int64_t PointsOf(const Gift& gift) {
  // The first pair that holds a score counts and the pairs are not added up: with Score 30 second
  // and SuperScore 50 third the result is 30.
  const std::pair<GiftType, std::int64_t> rewards[] = {{gift.Type.Value(), gift.Amount.Value()},
                                                       {gift.Type2.Value(), gift.Amount2.Value()},
                                                       {gift.Type3.Value(), gift.Amount3.Value()}};
  for (const auto& [type, amount] : rewards) {
    if (type == GiftType::Score || type == GiftType::SuperScore) return amount;
  }
  return 0;
}

std::shared_ptr<PlayerSeasonPassData> MyPass() {
  const auto& player = Live().Player;
  return player ? player->SeasonPassData : nullptr;
}

bool HasPremium(const PlayerSeasonPassData* pass) {
  return pass != nullptr && pass->IsPremiumActive(GameServices::GetCurrentTimestamp());
}

void ClaimTier(const SeasonPassTier& tier, bool premium) {
  const auto pass = MyPass();
  // This comes before the check for a missing pass, so a premium tap without a pass also leads to
  // the purchase panel.
  if (premium && !HasPremium(pass.get())) {
    PanelsManager::Show(PanelType::SeasonPassBuyPanel);
    return;
  }
  if (!pass || pass->IsTaken(tier.No, premium)) return;
  // Points are compared only once the server has sent them; until then the claim goes out.
  if (pass->Points.IsSent() && pass->Points.Value() < tier.Points) return;
  // The first number is the free tier and the second the premium one, with 0 for the side not
  // claimed: premium tier 7 sends 0 and 7.
  GameServices::Game()->SeasonActions->ClaimSeasonPassRewards(premium ? 0 : tier.No, premium ? tier.No : 0, {});
}

}  // namespace

std::int64_t AttackPointsSlot::PointsOf(const SeasonPassTier& tier, bool premium) {
  const std::shared_ptr<Reward> reward = premium ? tier.PremiumRewards : tier.NormalRewards;
  if (!reward) return 0;
  for (const std::shared_ptr<Config>& config : reward->Get()) {
    const auto* points = dynamic_cast<const AttackPointsConfig*>(config.get());
    if (points != nullptr) return static_cast<std::int64_t>(points->Amount);
  }
  return 0;
}

void AttackPointsSlot::Setup(std::int64_t battleId, const std::shared_ptr<Gift>& gift) {
  _battleId = battleId;
  _onUse = nullptr;
  if (!gift) return;
  Show(Zemlo::PointsOf(*gift), false, false);
  _onUse = [id = gift->Id] { GameServices::Game()->GuildActions->CollectGift(id, {}); };
}

void AttackPointsSlot::Setup(std::int64_t battleId, const std::shared_ptr<SeasonPassTier>& tier, bool premium) {
  _battleId = battleId;
  // Cleared before the null check, so a reused slot cannot claim its former tier.
  _onUse = nullptr;
  if (!tier) return;
  Show(PointsOf(*tier, premium), true, premium && !HasPremium(MyPass().get()));
  _onUse = [tier, premium] { ClaimTier(*tier, premium); };
}

void AttackPointsSlot::Show(std::int64_t points, bool isSeasonPass, bool isLocked) {
  _reward->Setup(std::make_shared<AttackPointsConfig>(static_cast<std::uint64_t>(points)));
  _seasonPassRewardSwitch->SetState(isSeasonPass);
  _isLocked->SetState(isLocked);
}

// Points that reach the server after the battle would be lost. A training battle has a negative id and no end.
void AttackPointsSlot::OnClickUse() {
  if (!_onUse) return;
  if (_battleId >= 0) {
    BattleActionsBase* queries = QueriesOf(FindBattle(_battleId));
    // With an end at 1000, a tap at 998 goes through and one at 999 is refused.
    if (queries == nullptr || GameServices::GetCurrentTimestamp() >= queries->GetEndTimestamp() - 1) return;
  }
  const auto onUse = _onUse;  // the list may be rebuilt meanwhile
  onUse();
}

}  // namespace Zemlo
