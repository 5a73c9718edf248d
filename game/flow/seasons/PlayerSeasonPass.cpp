/*
 * Works out which season pass tiers the player has reached, claimed or can still claim, and which
 * rewards are left, by matching live player and season data with the static tiers of the season.
 * PassData(), Points() and Tiers() read that data anew on each call, and MightBeClaimed decides
 * about a single tier, except where a final tier is counted instead. The only state kept here is
 * the last player id and points. OnEvent compares them with the new ones and passes a change to
 * OnPointsChanged, which writes to LocalDataManager the values that ShouldShowBadge reads later.
 */
#include "game/flow/seasons/PlayerSeasonPass.h"

#include <algorithm>

#include "engine/math/Saturated.h"
#include "framework/core/Services.h"
#include "framework/data/KeyTable.h"
#include "game/config/StaticData.h"
#include "game/config/rewards/Items.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/utils/ServerTime.h"
#include "game/model/league/Season.h"

namespace Zemlo {

namespace {

constexpr std::int32_t ForcedChance = 100;  // percent

bool GivesEnergy(const SeasonPassTier& tier) {
  return tier.PremiumRewards && tier.PremiumRewards->Energy.Value() > 0;
}

// A null reward or a count below 1 adds nothing. The reward is asked once and its configs are
// repeated, so a final tier with 3 rewards to claim puts the same entries in three times.
void Append(Configs& all, const std::shared_ptr<Reward>& reward, std::int32_t times = 1) {
  if (!reward) return;
  const Configs configs = reward->Get();
  for (; times > 0; --times) all.insert(all.end(), configs.begin(), configs.end());
}

struct RewardSum {
  std::uint64_t Energy = 0, Xp = 0, Gems = 0, AttackPoints = 0;
  KeyTable<std::uint64_t, std::int64_t> Items;

  Configs GetConfigs() const {
    Configs all;
    if (Energy != 0) all.push_back(std::make_shared<EnergyConfig>(Energy));
    if (Xp != 0) all.push_back(std::make_shared<XpConfig>(Xp));
    if (Gems != 0) all.push_back(std::make_shared<GemConfig>(Gems));
    if (AttackPoints != 0) all.push_back(std::make_shared<AttackPointsConfig>(AttackPoints));
    for (const auto& [id, amount] : Items) {
      // Id 0 stands for no item, so what was summed under it is dropped.
      if (id != 0) all.push_back(std::make_shared<ItemConfig>(id, amount));
    }
    return all;
  }
};

}  // namespace

PlayerSeasonPass::PlayerSeasonPass(std::shared_ptr<DataProvider> data, std::shared_ptr<LocalDataManager> localData,
                                   const std::shared_ptr<EventsHub>& eventsHub)
    : _data(std::move(data)), _localData(std::move(localData)) {
  if (eventsHub) eventsHub->Subscribe<Player>(this);
}

std::shared_ptr<PlayerSeasonPassData> PlayerSeasonPass::PassData() const {
  const auto& player = _data->Root->Player;
  return player ? player->SeasonPassData : nullptr;
}
// Without a player or pass data the points are 0, so callers need no null check of their own.
// SeasonNo() likewise falls back to 0.
std::int32_t PlayerSeasonPass::Points() const {
  const auto pass = PassData();
  return pass ? pass->Points.Value() : 0;
}
std::int32_t PlayerSeasonPass::SeasonNo() const {
  const auto& season = _data->Root->Season;
  return season ? season->No.Value() : 0;
}
StaticSeasonPass::Tiers PlayerSeasonPass::Tiers() const {
  return _data->StaticData->StaticSeasonPass->Get(SeasonNo());
}

// The free reward is checked first, and the premium one counts only with includePremium and a pass
// that is active at server time. With the free reward taken and the premium one not, CanBeClaimed
// and IsClaimed are both true for includePremium, while without it only IsClaimed is.
bool PlayerSeasonPass::MightBeClaimed(const Tier& tier, bool includePremium, bool isTaken) const {
  const auto pass = PassData();
  if (!tier || !pass || pass->Points.Value() < tier->Points) return false;
  if (pass->IsTaken(tier->No, false) == isTaken) return true;
  return includePremium && pass->IsPremiumActive(ServerTime(*_data)) && pass->IsTaken(tier->No, true) == isTaken;
}

PlayerSeasonPass::Tier PlayerSeasonPass::GetFirstToClaim(bool includePremium) const {
  for (const Tier& tier : Tiers()) {
    if (CanBeClaimed(tier, includePremium)) return tier;
  }
  return nullptr;
}

PlayerSeasonPass::Tier PlayerSeasonPass::GetLastUnlocked(bool includePremium, bool claimed) const {
  // The copy is needed: both reverse iterators must come from the same container, and it has to
  // live until the tier is returned.
  const auto tiers = Tiers();
  const auto last = std::find_if(tiers.rbegin(), tiers.rend(),
                                 [&](const Tier& tier) { return MightBeClaimed(tier, includePremium, claimed); });
  return last == tiers.rend() ? nullptr : *last;
}

PlayerSeasonPass::Tier PlayerSeasonPass::GetLast() const {
  return _data->StaticData->StaticSeasonPass->GetLast(SeasonNo());
}

// Relies on tiers sorted by rising points. With tiers at 10, 20 and 30, a player with 20 points
// gets the tier at 30, and so does one with 30 points, through the fallback to the last tier. No
// tiers give null.
PlayerSeasonPass::Tier PlayerSeasonPass::GetFirstToReach() const {
  const auto tiers = Tiers();
  const auto next = std::ranges::find_if(tiers, [&](const Tier& tier) { return tier->Points > Points(); });
  if (next != tiers.end()) return *next;
  return tiers.empty() ? nullptr : tiers.back();
}

bool PlayerSeasonPass::AnyTierCanBeClaimed() const {
  const auto pass = PassData();
  return std::ranges::any_of(Tiers(), [&](const Tier& tier) {
    // The final tier can be claimed repeatedly, so a taken mark says nothing about it and its
    // remaining counts are asked instead.
    if (!tier->Final) return CanBeClaimed(tier, true);
    return tier->FinalPremiumRewardsToClaim(pass.get()) > 0 || tier->FinalFreeRewardsToClaim(pass.get()) > 0;
  });
}

bool PlayerSeasonPass::ShouldShowBadge() const {
  // Opening the panel at or after the last change of points hides the badge. Equal stamps hide it
  // too, as when both are still 0.
  if (_localData->SeasonPassPanelSeenTs->Get() >= _localData->SeasonPointsChangedTs->Get()) return false;
  if (!AnyTierCanBeClaimed()) return false;
  const Tier last = GetLastToClaim(false);
  // Only free rewards count here. With a saved milestone of 4, a last claimable tier 6 shows the
  // badge and a tier 4 does not.
  return last && last->No > _localData->SeasonPassLastReachedMilestoneNo->Get();
}

Configs PlayerSeasonPass::GetAllUncollectedRewards(std::int64_t currentTimestamp, std::int32_t seasonNo,
                                                   std::optional<bool> forcedPassState) const {
  Configs all;
  const auto pass = PassData();
  if (!pass) return all;
  // The caller's timestamp decides whether the pass is active, unless forcedPassState is given,
  // which wins even when it is false.
  const bool hasPass = forcedPassState.value_or(pass->IsPremiumActive(currentTimestamp));
  for (const Tier& tier : _data->StaticData->StaticSeasonPass->Get(seasonNo)) {
    if (pass->Points.IsSent() && pass->Points.Value() < tier->Points) continue;
    if (tier->Final) {
      Append(all, tier->NormalRewards, tier->FinalFreeRewardsToClaim(pass.get()));
      if (hasPass) Append(all, tier->PremiumRewards, tier->FinalPremiumRewardsToClaim(pass.get()));
    } else {
      if (!pass->IsTaken(tier->No, false)) Append(all, tier->NormalRewards);
      if (hasPass && !pass->IsTaken(tier->No, true)) Append(all, tier->PremiumRewards);
    }
  }
  return all;
}

Configs PlayerSeasonPass::SumPremiumRewards(std::int32_t seasonNo, bool onlyReached) const {
  RewardSum sum;
  const auto& player = _data->Root->Player;
  // A reward may give XP as a percentage, which can be turned into points only when both bounds of
  // the level have been sent. Until then that part is left out, and the plain XP is still summed.
  const bool knowsLevel = player && player->XpForNextLevel.IsSent() && player->XpForCurrentLevel.IsSent();
  for (const Tier& tier : _data->StaticData->StaticSeasonPass->Get(seasonNo)) {
    if (!tier->PremiumRewards || (onlyReached && tier->Points > Points())) continue;
    const Reward& reward = *tier->PremiumRewards;
    sum.Energy += reward.Energy.Value();
    sum.Gems += reward.Gems.Value();
    sum.AttackPoints += reward.AttackPoints.Value();
    sum.Xp += reward.Xp.Value();
    if (knowsLevel) {
      sum.Xp += static_cast<std::uint64_t>(
          reward.GetExactXpFromXpPercent(player->XpForCurrentLevel.Value(), player->XpForNextLevel.Value()));
    }
    const auto ids = reward.GetItems();
    const auto amounts = reward.GetItemAmounts();
    for (std::size_t at = 0; at < ids.size(); ++at) {
      // The amounts may be fewer than the ids. A missing amount, or one below 1, counts as 1: ids
      // {7, 9, 7} with amounts {3, 0} add 3 and then 1 to item 7, and 1 to item 9.
      AddSaturated(sum.Items.Obtain(ids[at]), at < amounts.size() ? std::max<std::int64_t>(amounts[at], 1) : 1);
    }
  }

  Configs all = sum.GetConfigs();
  std::erase_if(all, [](const auto& config) { return !Items::CanShow(config.get()); });
  return all;
}

// Counts tiers by points alone, whether or not the player owns the pass or has taken the reward.
std::int32_t PlayerSeasonPass::GetReachedPremiumTiersWithEnergyCount() const {
  return static_cast<std::int32_t>(
      std::ranges::count_if(Tiers(), [&](const Tier& tier) { return GivesEnergy(*tier) && tier->Points <= Points(); }));
}
bool PlayerSeasonPass::IsPremiumTierWithEnergyUnlocked(std::int32_t previousPoints, std::int32_t newPoints) const {
  return std::ranges::any_of(Tiers(), [&](const Tier& tier) {
    return GivesEnergy(*tier) && tier->Points >= previousPoints && tier->Points <= newPoints;
  });
}

void PlayerSeasonPass::OnEvent(Player& player) {
  if (!player.SeasonPassData) return;
  // The exchange stores the new id and compares the old one. For another player the old points are
  // dropped, so that the difference between two accounts is not taken for progress.
  if (std::exchange(_playerId, player.GetId()) != player.GetId()) _previousPoints.reset();
  const auto& sent = player.SeasonPassData->Points;
  const std::optional<std::int32_t> points = sent.IsSent() ? std::optional(sent.Value()) : std::nullopt;
  // The first points seen after a reset are only remembered. Points that stop being sent do count
  // as a change, and arrive in OnPointsChanged as an empty optional.
  if (_previousPoints && points != _previousPoints) OnPointsChanged(*_previousPoints, points);
  _previousPoints = points;
}

void PlayerSeasonPass::OnPointsChanged(std::int32_t previous, std::optional<std::int32_t> points) {
  _localData->SeasonPointsChangedTs->Set(ServerTime(*_data));
  if (points && *points < previous) {  // a new season started
    // Tier numbers are compared with this value in ShouldShowBadge, so a high one left from the
    // old season would keep the badge hidden for the early tiers of the new one.
    _localData->SeasonPassLastReachedMilestoneNo->Set(0);
    return;
  }
  // Going from 120 to 260 points past an energy tier at 200 resets the popup cooldown to 0 and
  // sets its chance to 100.
  if (!IsPremiumTierWithEnergyUnlocked(previous, points.value_or(0))) return;
  Services::Log()->Info("unlocked new tier with energy, clearing season pass cooldown");
  _localData->SeasonPassNoEnergyPopupCooldownTs->Set(0);
  Services::Log()->Info("set up force chance for season pass");
  _localData->SeasonPassNoEnergyForceChance->Set(ForcedChance);
}

}  // namespace Zemlo
