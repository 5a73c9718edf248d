#pragma once

#include <cstdint>
#include <memory>

#include "game/events/hitthree/model/HitThreeEvents.h"
#include "game/events/hitthree/model/StaticHitThreeEvents.h"

namespace Zemlo {

class IRankingController;

// The hit-three events' part of the game's data. Everything is null or 0 while the data is missing.
struct HitThreeDataProvider {
  static std::shared_ptr<HitThreeEvents> Events();
  static std::shared_ptr<HitThreeEvent> Event(std::uint64_t eventId);
  static std::uint64_t Points(std::uint64_t eventId);
  static std::shared_ptr<Zemlo::SeasonHitThreeEvents> SeasonHitThreeEvents();
  static std::shared_ptr<SeasonHitThreeEvent> RunningEvent();

  static std::shared_ptr<StaticHitThreeEvent> StaticEvent(std::uint64_t eventId);
  // `event` may be null.
  static std::shared_ptr<StaticHitThreeEventReward> Rewards(const StaticHitThreeEvent* event);
  static std::shared_ptr<StaticMilestoneReward> GlobalRewards(const StaticHitThreeEvent* event);
  static HitThreeGameSettings* GameSettings();

  static IRankingController* RankingController();
  static std::shared_ptr<IRanking> Ranking();  // the global ranking
};

}  // namespace Zemlo
