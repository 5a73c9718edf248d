#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/staticdata/LazyMap.h"
#include "game/config/rewards/Reward.h"

namespace Zemlo {

class Player;
namespace Model {
class PlayerQuests;
}

class StaticQuest : public Bridge {
 public:
  std::uint64_t Key = 0;
  std::uint64_t Required = 0;  // the count that its type's counter must reach
  std::int32_t TypeId = 0;
  std::shared_ptr<Zemlo::Reward> Reward;
  std::int64_t RewardPoints = 0;         // towards the milestones of its group
  bool ShowCompletionStateOnly = false;  // done or not done, without a counter

  void SetKey(std::uint64_t key) { Key = key; }
};
class StaticQuests : public LazyMap<std::uint64_t, StaticQuest> {
 public:
  using LazyMap::LazyMap;
};

// What quests ask for. Only the server knows what it counts.
class StaticQuestTypeConfig : public Bridge {
 public:
  std::int32_t Key = 0;
  std::uint64_t IconAssetId = 0;
  std::int32_t NameTag = 0;        // the id of a text whose parameter is the required count
  bool DelayNotification = false;  // until the dice have stopped

  void SetKey(std::int32_t key) { Key = key; }
};
class StaticQuestTypeConfigs : public LazyMap<std::int32_t, StaticQuestTypeConfig> {
 public:
  using LazyMap::LazyMap;
};

// Quests that run together. Pictures are file ids.
class StaticQuestsGroup : public Bridge {
 public:
  std::uint64_t Key = 0;
  std::shared_ptr<Zemlo::Reward> Reward;  // for completing all quests
  std::int32_t RequiredLevel = 0;
  std::int64_t DurationHours = 0;
  Primitive<std::string> NameTag;
  std::shared_ptr<Array<std::uint64_t>> Achievements;  // the ids of its quests
  std::uint64_t IconId = 0;
  std::uint64_t BannerId = 0;
  bool IsForNewbies = false;
  std::uint64_t PopupAssetId = 0;   // a bundle that introduces the group, or 0
  std::uint64_t RewardAssetId = 0;  // the picture of its points
  std::int64_t MilestonesId = 0;    // if set, there are milestones instead of the group's reward
  Primitive<std::string> BarColor;  // white if empty

  void SetKey(std::uint64_t key) { Key = key; }

  bool AreMetRequirements(std::int32_t level) const { return RequiredLevel == 0 || level >= RequiredLevel; }
  std::vector<std::uint64_t> GetAchievementsIds() const;
  std::int32_t AchievementsCount() const { return static_cast<std::int32_t>(GetAchievementsIds().size()); }
  // The quest's number in this group, or -1. The player's record has a bit for each number.
  std::int32_t NumberOf(std::uint64_t questId) const;
};
class StaticQuestsGroups : public LazyMap<std::uint64_t, StaticQuestsGroup> {
 public:
  using LazyMap::LazyMap;

  // Returns null if there is no such group or the player's level is too low for it.
  Held Get(std::uint64_t id, std::int32_t playerLevel) const;
  using LazyMap::Get;
  // The newcomers' groups that the player can see now, by ascending id. `player` and `playerQuests` may be null.
  std::vector<Held> GetAllForNewbies(const Player* player, const Model::PlayerQuests* playerQuests,
                                     std::int64_t now) const;
};

}  // namespace Zemlo
