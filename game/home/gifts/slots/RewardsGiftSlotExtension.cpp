/*
 * Shows the rewards of a gift and collects them on request. Setup stores the gift and derives the
 * look of the slot from its contents. Collect checks the gift and then either goes straight to
 * CollectInternal or, for attack points, first lets the player confirm in a panel. CollectInternal
 * sends the request and, on success, releases the held rewards and hides the slot. The _collected
 * flag blocks repeated requests until the next Setup.
 */
#include <algorithm>

#include "framework/audio/IAudioManager.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/home/gifts/slots/GiftSlotExtension.h"
#include "game/home/gifts/slots/GiftSlotRewards.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/shell/contracts/HeldRewards.h"
#include "game/shell/contracts/configs/UseAttackPointsPanelConfig.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

ENUM(GiftRewardsType, NonInteractable, Usable, Claimable);

TYPE(GiftSlotExtension, Component) {}
TYPE(RewardsGiftSlotExtension, GiftSlotExtension) {
  Field("_rewardsType", &RewardsGiftSlotExtension::_rewardsType);
  Field("_rewards", &RewardsGiftSlotExtension::_rewards).Optional();
  Field("_rewardsInitialPosition", &RewardsGiftSlotExtension::_rewardsInitialPosition).Optional();
  Field("_collectSound", &RewardsGiftSlotExtension::_collectSound);
  Handler("Collect", &RewardsGiftSlotExtension::Collect);
}

namespace {

// CollectAttackPoints adds up the same two types, so a change here has to be made there too.
constexpr GiftType UsableGiftTypes[] = {GiftType::Score, GiftType::SuperScore};
constexpr GiftType ClaimableGiftTypes[] = {GiftType::Energy,      GiftType::Gems,    GiftType::Xp,
                                           GiftType::SuperEnergy, GiftType::SuperXp, GiftType::SeasonPassPoints};

// One claimable reward or item decides for the whole gift: Score with Gems is Claimable, Score
// alone is Usable. A gift with only losses, or with nothing, is NonInteractable.
GiftRewardsType TypeOfRewards(const std::vector<Gift::GiftRewardConfig>& rewards, bool hasItems) {
  const auto hasAny = [&](const auto& types) {
    return std::ranges::any_of(
        rewards, [&](const auto& reward) { return std::ranges::find(types, reward.GiftType) != std::end(types); });
  };
  if (hasItems || hasAny(ClaimableGiftTypes)) return GiftRewardsType::Claimable;
  return hasAny(UsableGiftTypes) ? GiftRewardsType::Usable : GiftRewardsType::NonInteractable;
}

}  // namespace

void RewardsGiftSlotExtension::Setup(const std::shared_ptr<Parts::Gift>& gift) {
  Gift = gift;
  _collected = false;
  if (_rewards) SetupRewards();
}

void RewardsGiftSlotExtension::SetupRewards() {
  const auto items = Gift ? Gift->GetItemRewards() : GiftSlotRewards::Items();
  const auto rewards = Gift ? Gift->GetRewardConfigs() : GiftSlotRewards::Rewards();
  _rewardsType = TypeOfRewards(rewards, !items.empty());
  _rewards->Setup(rewards, items);
}

bool RewardsGiftSlotExtension::CanBeCollected() const {
  if (!Gift) return false;
  // A gift with less than one full second left already counts as expired. A missing gift is
  // refused above without an alert.
  if (Gift->SecondsToExpire(GameServices::GetCurrentTimestamp()) >= 1) return true;
  ErrorNotifier::ShowAlert("T_GIFT_EXPIRED");
  return false;
}

void RewardsGiftSlotExtension::Collect() {
  // The flag is tested first, so that a gift whose request is already under way cannot raise the
  // expiry alert.
  if (_collected || !CanBeCollected()) return;
  // Attack points are handled before the group is looked at, so they need the player's
  // confirmation in whichever group the gift is. Gifts of groups not listed below are left alone
  // here.
  if (Gift->HasAttackPoints()) {
    CollectAttackPoints();
    return;
  }
  const GiftGroup group = Gift->GetGroup();
  if (group == GiftGroup::Normal || group == GiftGroup::Facebook || group == GiftGroup::HitThreeEventMilestone) {
    CollectInternal();
  }
}

void RewardsGiftSlotExtension::CollectAttackPoints() {
  if (!GameServices::BattleLogic()->GetBattleToUseAttackPoints()) {
    ErrorNotifier::ShowAlert("T_THERE_MUST_BE_ACTIVE_BATTLE");
    return;
  }
  // The list may show another gift here by the time the player confirms.
  const auto use = [this, asked = Gift->Id] {
    if (Gift && Gift->Id == asked) CollectInternal();
  };
  // Score 20 and SuperScore 5 are offered to the player as 25 points.
  std::int64_t points = 0;
  for (const auto& reward : Gift->GetRewardConfigs())
    if (reward.GiftType == GiftType::Score || reward.GiftType == GiftType::SuperScore) points += reward.Amount;
  PanelsManager::Show(PanelType::UseAttackPointsPanel,
                      std::make_shared<UseAttackPointsPanelConfig>(points, WhileAlive(this, use)));
}

void RewardsGiftSlotExtension::CollectInternal(std::function<void()> onCollected) {
  // Tested again because the confirmation panel and derived classes get here without passing
  // through Collect.
  if (!Gift || _collected) return;
  auto* audio = FindService<IAudioManager>();
  if (audio != nullptr && audio->HasSound(_collectSound)) audio->PlaySound(_collectSound, this);
  // Set first, because the list shows the gift again at once if it cannot be collected.
  _collected = true;
  // The callback keeps its own pointer to the gift, since Gift may have been replaced by the time
  // the server answers. The rewards are released and onCollected runs in either case, but the slot
  // is hidden only if it still shows the collected gift.
  const auto onSuccess = [this, onCollected = std::move(onCollected), collected = Gift](ServerAnswer answer) {
    const Ref<SceneObject> start = _rewardsInitialPosition ? _rewardsInitialPosition : Ref(&Host());
    HeldRewards(answer).Release(start->Rect().WorldPosition());
    if (Gift == collected) Host().SetActive(false);
    if (onCollected) onCollected();
  };
  GameServices::Game()->GuildActions->CollectGift(Gift->Id, WhileAlive(this, onSuccess));
}

}  // namespace Zemlo
