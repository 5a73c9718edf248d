#pragma once

#include <cstdint>
#include <memory>

#include "game/events/lottery/model/LotteryEvents.h"
#include "game/events/lottery/model/StaticLotteryEvents.h"
#include "parts/core/gifts/Gift.h"

namespace Zemlo {

class LotteryEventKeysOffers;

// The lottery events' part of the game's data. Everything is null or 0 while the data is missing.
struct LotteryEventsDataProvider {
  static std::shared_ptr<PlayerLotteryEvent> PlayerEvent(std::uint32_t eventId);
  static std::shared_ptr<LotteryEventRanking> Ranking(std::uint32_t eventId);
  static std::shared_ptr<SeasonLotteryEvents> SeasonEvents();
  static std::shared_ptr<SeasonLotteryEvent> SeasonEvent(std::uint32_t eventId);
  static std::shared_ptr<SeasonLotteryEvent> ActiveEvent();
  static std::uint32_t ActiveEventId();
  static bool IsActive(std::uint32_t eventId);

  static std::shared_ptr<StaticLotteryEvent> StaticEvent(std::uint32_t eventId);
  static LotteryGameSettings* GameSettings();

  static std::int64_t KeysAmount(std::uint64_t keyId);
  static LotteryEventKeysOffers* Offers();
};

// What the gifts of lottery events say about their event.
namespace GiftExtensions {

std::uint32_t LotteryEventId(const Gift& gift);
std::uint16_t LotteryEventStagesCompleted(const Gift& gift);
std::int64_t LotteryEventKeysExchanged(const Gift& gift);  // for energy, when the event ended
std::int32_t LotteryEventRankingPlace(const Gift& gift);
std::uint64_t LotteryEventRankingScore(const Gift& gift);

}  // namespace GiftExtensions

// Replaces currencies and event points among the rewards by what the game shows for them.
Configs UnwrapLotteryRewards(const Configs& configs, const StaticLotteryEvent* lotteryEvent);
// Shows items that stand for event points with the icon of the event.
Configs UnwrapLotteryEventPoints(const Configs& configs, const StaticLotteryEvent* lotteryEvent);

}  // namespace Zemlo
