/*
 * Gives static access to the lottery data in the live model, the season and the static
 * configuration, and turns reward configs into what is displayed. The functions here keep no
 * copies: each call looks up the current data, and questions about the active event are answered
 * for the current timestamp. The gift functions read values that the gift itself carries, so they
 * need no event data.
 */
#include "game/events/lottery/model/LotteryEventsDataProvider.h"

#include <algorithm>

#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/config/rewards/ItemConfigUtils.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/events/lottery/keys/LotteryEventKeysOffers.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/shop/PlayerOffers.h"
#include "game/model/Root.h"
#include "game/model/player/PlayerItems.h"

namespace Zemlo {

std::shared_ptr<PlayerLotteryEvent> LotteryEventsDataProvider::PlayerEvent(std::uint32_t eventId) {
  return GetOrDefault(Live().Get<PlayerLotteryEvents>(), eventId);
}
std::shared_ptr<LotteryEventRanking> LotteryEventsDataProvider::Ranking(std::uint32_t eventId) {
  return GetOrDefault(Live().Get<LotteryEventRankings>(), eventId);
}

std::shared_ptr<SeasonLotteryEvents> LotteryEventsDataProvider::SeasonEvents() {
  return SeasonExtensions::LotteryEvents(Live().Season.get());
}
std::shared_ptr<SeasonLotteryEvent> LotteryEventsDataProvider::SeasonEvent(std::uint32_t eventId) {
  const auto schedule = SeasonEvents();
  return schedule ? schedule->Find(eventId) : nullptr;
}
std::shared_ptr<SeasonLotteryEvent> LotteryEventsDataProvider::ActiveEvent() {
  const auto schedule = SeasonEvents();
  return schedule ? schedule->GetActive(GameServices::GetCurrentTimestamp()) : nullptr;
}
// 0 stands for no active event, so it cannot serve as a real event id; LotteryEventEndCloser
// relies on this.
std::uint32_t LotteryEventsDataProvider::ActiveEventId() {
  const auto event = ActiveEvent();
  return event ? event->EventId() : 0;
}
// Judges the given event by its own state instead of comparing it with ActiveEventId, so the
// result does not depend on which event GetActive picks. An event missing from the schedule is not
// active.
bool LotteryEventsDataProvider::IsActive(std::uint32_t eventId) {
  const auto event = SeasonEvent(eventId);
  return event && event->GetState(GameServices::GetCurrentTimestamp()) == SeasonEventState::Active;
}

std::shared_ptr<StaticLotteryEvent> LotteryEventsDataProvider::StaticEvent(std::uint32_t eventId) {
  return GameServices::StaticData()->Get<StaticLotteryEvents>().Get(eventId);
}
LotteryGameSettings* LotteryEventsDataProvider::GameSettings() {
  return GameServices::StaticData()->GameSettings->GetExtension<LotteryGameSettings>();
}

// A player without an entry for the item counts as having 0 keys, which makes OpenLotteryChest
// refuse.
std::int64_t LotteryEventsDataProvider::KeysAmount(std::uint64_t keyId) {
  const auto keys = GetOrDefault(Live().PlayerItems, keyId);
  return keys ? keys->Amount : 0;
}
LotteryEventKeysOffers* LotteryEventsDataProvider::Offers() {
  return GameServices::Game()->PlayerOffers->GetAdditionalOffers<LotteryEventKeysOffers>();
}

std::uint32_t GiftExtensions::LotteryEventId(const Gift& gift) {
  return gift.GetExtensionData<std::uint32_t>("l_id");
}
std::uint16_t GiftExtensions::LotteryEventStagesCompleted(const Gift& gift) {
  return gift.GetExtensionData<std::uint16_t>("stages");
}
std::int64_t GiftExtensions::LotteryEventKeysExchanged(const Gift& gift) {
  return gift.GetExtensionData<std::int64_t>("keys");
}
std::int32_t GiftExtensions::LotteryEventRankingPlace(const Gift& gift) {
  return gift.GetExtensionData<std::int32_t>("l_pl");
}
std::uint64_t GiftExtensions::LotteryEventRankingScore(const Gift& gift) {
  return gift.GetExtensionData<std::uint64_t>("l_sc");
}

// Resources are unwrapped first and points are then looked for in that result, so points that
// emerge from the first step are replaced too.
Configs UnwrapLotteryRewards(const Configs& configs, const StaticLotteryEvent* lotteryEvent) {
  const auto& resources = GameServices::StaticData()->StaticItems->GetWrappedResourcesData();
  return UnwrapLotteryEventPoints(ItemConfigUtils::UnwrapResources(configs, resources, false), lotteryEvent);
}

// Works on a copy of the list and replaces whole entries, so configs shared with the caller's list
// keep their values. An item of 50 points becomes an icon config with the amount 50 at the same
// position. Without an event the result is an empty list, not the unchanged input.
Configs UnwrapLotteryEventPoints(const Configs& configs, const StaticLotteryEvent* lotteryEvent) {
  if (lotteryEvent == nullptr) return {};
  const auto points = GameServices::StaticData()->StaticItems->GetItems(ItemType::LotteryPoints);
  Configs unwrapped = configs;
  for (auto& config : unwrapped) {
    const auto* item = dynamic_cast<const ItemConfig*>(config.get());
    if (item == nullptr || std::ranges::count(points, item->Id) == 0) continue;
    config = std::make_shared<IconConfig>(lotteryEvent->EventScoreAssetId, item->Amount);
  }
  return unwrapped;
}

}  // namespace Zemlo
