#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "game/config/rewards/Milestones.h"
#include "game/events/quests/model/PlayerQuests.h"
#include "game/events/quests/model/SeasonQuestsGroups.h"
#include "game/events/quests/model/StaticQuests.h"

namespace Zemlo {

// The quests' part of the game's data. Everything is null or empty while the data is missing.
struct QuestsDataProvider {
  static std::shared_ptr<Model::PlayerQuests> PlayerQuests();
  static std::shared_ptr<PlayerQuest> PlayerQuest(std::uint64_t groupId);
  static std::shared_ptr<Zemlo::CompletedQuest> CompletedQuest();
  static std::shared_ptr<SeasonQuestsGroups> SeasonGroups();

  static std::shared_ptr<StaticQuest> Quest(std::uint64_t id);
  static std::shared_ptr<StaticQuestTypeConfig> QuestType(const StaticQuest* quest);  // `quest` may be null
  // Groups above the player's level are missing.
  static std::shared_ptr<StaticQuestsGroup> Group(std::uint64_t id);
  static std::shared_ptr<StaticMilestoneReward> Milestones(const StaticQuestsGroup* group);

  struct RunningGroup {
    std::shared_ptr<StaticQuestsGroup> Group;
    std::int64_t EndTimestamp = 0;
  };
  // The groups that the player can play now: those of the season, or those for newcomers.
  static std::vector<RunningGroup> RunningGroups(bool forNewbies);
};

}  // namespace Zemlo
