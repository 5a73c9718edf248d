/*
 * Takes gifts out of the player's data before the server has answered a collect request, and
 * fetches the gift list again if the request fails. The extended strategy notes in BeforeRequest
 * what the gifts contain and reads those notes in OnSuccess, so the two calls must come in that
 * order, and one instance can't serve two overlapping requests.
 */
#include "game/home/gifts/GiftCollectingStrategy.h"

#include <algorithm>

#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleGifts.h"
#include "game/model/player/PlayerItems.h"
#include "game/shell/contracts/HeldRewards.h"
#include "parts/core/counters/InventoryUpdates.h"
#include "parts/core/gifts/Gifts.h"
#include "parts/core/items/ItemConfig.h"

namespace Zemlo {

namespace {

std::vector<std::shared_ptr<Gift>> KnownGifts(const std::vector<std::int64_t>& ids) {
  std::vector<std::shared_ptr<Gift>> gifts;
  for (const std::int64_t id : ids) {
    // An id without a gift is dropped, so the result can be shorter than `ids`, or empty.
    if (const auto gift = FindGift(id)) gifts.push_back(gift);
  }
  return gifts;
}

bool HasChestKey(const std::shared_ptr<Gift>& gift) {
  return std::ranges::any_of(gift->GetItemRewards(), [](const auto& reward) {
    // A reward whose id has no static item counts as no key.
    const auto item = GameServices::StaticData()->StaticItems->Get(reward->Id);
    return item && item->Type == ItemType::ChestKey;
  });
}

template <class... TConfig>
bool IsOneOf(const std::shared_ptr<IItemConfig>& reward) {
  // A null reward gives false, because dynamic_cast of a null pointer is null for each type in the
  // fold.
  return (... || (dynamic_cast<const TConfig*>(reward.get()) != nullptr));
}

bool HasResource(const std::shared_ptr<Gift>& gift) {
  return std::ranges::any_of(gift->GetRewards(), IsOneOf<GemConfig, XpConfig, EnergyConfig, XpPercentConfig>);
}

}  // namespace

void GiftCollectingStrategy::BeforeRequest(const GiftConfig& config) {
  for (const auto& gift : KnownGifts(config.GiftIds)) GameServices::Data()->Gifts->RemoveKey(gift->Id);
}

void GiftCollectingStrategy::OnSuccess(const GiftConfig&, ServerAnswer, Done onSuccess) {
  if (onSuccess) onSuccess();
}

void GiftCollectingStrategy::OnFail(const GiftConfig&, Done onFail) {
  // Finally runs the callback whether the fetch succeeds or fails, so onFail is called in both
  // cases.
  GameServices::Game()->GuildActions->GetGifts().Finally([onFail] {
    if (onFail) onFail();
  });
}

void ExtendedGiftCollectingStrategy::BeforeRequest(const GiftConfig& config) {
  const auto gifts = KnownGifts(config.GiftIds);
  // Both flags are set before the base method removes the gifts, since OnSuccess gets only their
  // ids.
  _hasAnyChestKeys = std::ranges::any_of(gifts, HasChestKey);
  _hasAnyResources = std::ranges::any_of(gifts, HasResource);
  GiftCollectingStrategy::BeforeRequest(config);
}

void ExtendedGiftCollectingStrategy::OnSuccess(const GiftConfig& config, ServerAnswer answer, Done onSuccess) {
  // Keys wait only if there is also a gem, XP or energy reward to wait for. Keys alone go ahead at
  // once.
  const bool keysWait = _finishCurrencyAnimationsBeforeChestOpening && _hasAnyChestKeys && _hasAnyResources;
  if (keysWait && Live().PlayerItems) {
    // Raised ahead of Release and tied to this answer's update number, so the delay is announced
    // before the rewards are let go.
    Services::Core()->EventsHub->Rise(std::make_shared<InventoryUpdateDelay>(answer.UpdateNumber(), AUTO_OPEN_DELAY));
  }
  HeldRewards(answer).Release(_rewardsStartPosition);
  GiftCollectingStrategy::OnSuccess(config, answer, std::move(onSuccess));
}

}  // namespace Zemlo
