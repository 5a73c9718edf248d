/*
 * Carries the arguments that the lottery panels are opened with, each config holding what its
 * panel needs to look up the rest, mostly an id.
 */
#pragma once

#include <cstdint>

#include "game/shell/contracts/configs/HomePopupConfig.h"
#include "game/shell/contracts/configs/RewardsPopupConfig.h"

namespace Zemlo {

struct LotteryEventPanelConfig : PanelConfig {
  explicit LotteryEventPanelConfig(std::uint32_t eventId = 0) : LotteryEventId(eventId) {}

  std::uint32_t LotteryEventId;  // 0: the running event
};

// Passes the rewards and the close callback on to the general rewards popup and adds whether the
// stage was the last.
struct LotteryEventStageRewardsPanelConfig : RewardsPopupConfig {
  LotteryEventStageRewardsPanelConfig(ItemConfigs rewards, std::function<void()> onClose, bool isFinalStage)
      : RewardsPopupConfig(std::move(rewards), "", std::move(onClose), false), IsFinalStage(isFinalStage) {}

  bool IsFinalStage;
};

// The callback may be left out, in which case an empty function goes to the base.
struct LotteryEventInfoPanelConfig : HomePopupConfig {
  explicit LotteryEventInfoPanelConfig(std::uint32_t eventId, std::function<void()> onClose = {})
      : HomePopupConfig(std::move(onClose)), EventId(eventId) {}

  std::uint32_t EventId;
};

// For the popups that present a gift.
struct LotteryGiftPanelConfig : HomePopupConfig {
  explicit LotteryGiftPanelConfig(std::int64_t giftId, std::function<void()> onClose = {})
      : HomePopupConfig(std::move(onClose)), GiftId(giftId) {}

  std::int64_t GiftId;
};

struct LotteryEventRankingPanelConfig : PanelConfig {
  explicit LotteryEventRankingPanelConfig(std::uint32_t eventId) : EventId(eventId) {}

  std::uint32_t EventId;
};

// Chooses between the two reward tables of an event. LotteryEventRankings.cpp lists the same names
// in its ENUM line.
enum class LotteryRankingType { Group, Global };

// Both values are needed: the event finds the static data, and the type says which of its reward
// tables is shown.
struct LotteryEventRankingRewardsPanelConfig : PanelConfig {
  LotteryEventRankingRewardsPanelConfig(std::uint32_t eventId, LotteryRankingType rankingType)
      : EventId(eventId), RankingType(rankingType) {}

  std::uint32_t EventId;
  LotteryRankingType RankingType;
};

}  // namespace Zemlo
