#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Promise.h"
#include "framework/net/ServerAnswer.h"
#include "game/events/hitthree/model/HitThreeEvents.h"
#include "game/net/Request.h"
#include "parts/core/gifts/Gift.h"

namespace Zemlo {

struct PlayerGetHitThreeRankingMessage
    : Messages::Request<"player/gethitthreeranking", Messages::Unsigned<"event_id">> {
  using Request::Request;
};

// The rules and the requests of the hit-three events.
struct HitThreeLogic {
  static std::int32_t RequiredLevel();
  // The player's level is too low for the events.
  static bool IsLocked();

  // The event in the season's schedule, or null.
  static std::shared_ptr<SeasonHitThreeEvent> Get(std::uint64_t eventId);
  static std::uint64_t GetAssetButtonId(std::uint64_t eventId);
  // The rewards of an event's milestones that the player can collect.
  static std::vector<std::shared_ptr<Gift>> GetMilestoneGifts(std::uint64_t eventId);
  // The reward of a milestone that the player has reached and not collected yet, or null.
  static std::shared_ptr<Gift> GetMilestoneGift(std::uint64_t eventId, std::uint64_t threshold);

  // The answers update the live data.
  static Promise<ServerAnswer> UpdateHitThreeEventRanking(std::uint64_t eventId);
  static Promise<ServerAnswer> GetHitThreeGlobalRanking();
};

}  // namespace Zemlo
