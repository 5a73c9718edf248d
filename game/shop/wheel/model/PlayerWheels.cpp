/*
 * Binds the player's wheel progress and the milestone rewards to their names in the game data, and
 * answers which slots are won and which milestones a chest has.
 */
#include "game/shop/wheel/model/PlayerWheels.h"

#include "framework/data/RootMembers.h"
#include "framework/staticdata/StaticData.h"

namespace Zemlo {

static const Data::RootMember<PlayerWheels> PlayerWheelsMember("player_wheels");
static const Data::StaticGroup<StaticWheelMilestonesRewards> WheelMilestonesGroup("static_wheelmilestonerewards");

TYPE(PlayerWheel, Bridge) {
  Member("rem", &PlayerWheel::Remaining);
  Member("next_p1", &PlayerWheel::PriceX1);
  Member("next_p10", &PlayerWheel::PriceX10);
  Member("opened", &PlayerWheel::Opened);
  Member("open_cnt", &PlayerWheel::OpenCnt);
  Member("mc", &PlayerWheel::MilestonesClaimed);
}

bool PlayerWheel::IsWon(std::int32_t slot) const {
  // With Opened at 5, binary 101, slots 0 and 2 are won. Shifting by a negative number or by 32
  // would be undefined, hence the range check.
  return slot >= 0 && slot < 32 && (static_cast<std::uint32_t>(Opened.Value()) >> slot & 1) != 0;
}

std::shared_ptr<StaticMilestoneReward> StaticWheelMilestonesRewards::GetMilestones(std::int64_t chestId) const {
  // The search goes by ChestId, not by the map's key.
  for (const auto& milestones : GetAll()) {
    if (milestones->ChestId == chestId) return milestones;
  }
  return nullptr;
}

}  // namespace Zemlo
