#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/data/Map.h"
#include "game/model/league/SeasonEvents.h"
#include "game/seasons/rankings/model/EventRankings.h"

namespace Zemlo {

class Season;

// The player's part in a hit-three event. The server counts the points.
class HitThreeEvent : public Bridge {
 public:
  std::uint64_t Key = 0;
  Primitive<std::uint64_t> MyPlayerPoints;
  std::shared_ptr<EventRanking> Ranking;  // the player's group, best first

  void SetKey(std::uint64_t key) { Key = key; }
};

// The events that the player has taken part in, by id.
class HitThreeEvents : public Map<std::uint64_t, HitThreeEvent> {};

class SeasonHitThreeEvent : public SeasonEvent {};

// The season's schedule.
class SeasonHitThreeEvents : public SeasonEvents<SeasonHitThreeEvent> {
 public:
  std::vector<std::shared_ptr<SeasonHitThreeEvent>> GetCurrentEvents(std::int64_t timestamp) const;
  std::shared_ptr<SeasonHitThreeEvent> Find(std::uint64_t eventId) const;
};

namespace SeasonExtensions {

// The season may be null. Returns null if it has no such events.
std::shared_ptr<SeasonHitThreeEvents> GetHitThreeEvents(const Season* season);

}  // namespace SeasonExtensions

}  // namespace Zemlo
