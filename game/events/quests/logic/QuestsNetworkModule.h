#pragma once

#include <cstdint>
#include <optional>

#include "game/flow/Actions.h"
#include "game/net/Request.h"

namespace Zemlo {

namespace Messages {

struct QuestsGetQuestsMessage : Request<"quests/getquests"> {};

struct QuestsCollectMessage : Request<"quests/collect", Unsigned<"quest_id">, Unsigned<"quests_group_id">> {
  using Request::Request;
};

// Collects the reward of a group, or the milestone with a number from 1.
struct QuestsCollectGroupMessage
    : Request<"quests/collectgroup", Unsigned<"quest_group_id">, NumberIfGiven<"milestone_no">> {
  using Request::Request;
};

}  // namespace Messages

// Sends the requests about quests. The callbacks may be empty. Without a connection nothing is sent.
class QuestsNetworkModule {
 public:
  void GetQuests(Done onFinished = {}) const;
  void CollectQuest(std::uint64_t questId, std::uint64_t groupId, Settled onSettled) const;
  void CollectQuestGroup(std::uint64_t groupId, std::optional<std::int32_t> milestoneNo, Settled onSettled) const;
};

}  // namespace Zemlo
