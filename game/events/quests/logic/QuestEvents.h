#pragma once

#include "engine/math/Vector2.h"
#include "framework/core/IEventData.h"

namespace Zemlo {

// The reward of a quest or a group was collected, and the quests are up to date.
struct QuestRewardsClaimedEventData : IEventData {};

// A collected quest has given points. They fly to the milestone bar from a screen position.
struct PlayerQuestPointsExecute : IEventData {
  explicit PlayerQuestPointsExecute(Vector2 animationStart) : AnimationStart(animationStart) {}
  const Vector2 AnimationStart;
};

}  // namespace Zemlo
