#pragma once

#include "game/net/Request.h"

namespace Zemlo::Messages {

struct QuestsGetQuestsMessage : Request<"quests/getquests"> {};

struct QuestsCollectMessage : Request<"quests/collect", Unsigned<"quest_id">, Unsigned<"quests_group_id">> {
  using Request::Request;
};

// Collects the reward of a group, or the milestone with a number from 1.
struct QuestsCollectGroupMessage
    : Request<"quests/collectgroup", Unsigned<"quest_group_id">, NumberIfGiven<"milestone_no">> {
  using Request::Request;
};

}  // namespace Zemlo::Messages
