/*
 * Binds the static quests, quest types and groups to their wire names and answers which groups are
 * open to a player. A group lists its quests by id, and the position in that list links a quest to
 * the bits of the player's record. Season groups are filtered by level alone here, while
 * newcomers' groups also need a running record of the player.
 */
#include "game/events/quests/model/StaticQuests.h"

#include <algorithm>

#include "framework/data/BoolConverter.h"
#include "framework/staticdata/StaticData.h"
#include "game/events/quests/model/PlayerQuests.h"
#include "game/model/player/Player.h"

namespace Zemlo {

TYPE(StaticQuest, Bridge) {
  Member("req", &StaticQuest::Required);
  Member("config", &StaticQuest::TypeId);
  Member("reward", &StaticQuest::Reward);
  Member("pts", &StaticQuest::RewardPoints);
  Member("show_completion_state_only", &StaticQuest::ShowCompletionStateOnly).Read<BoolConverter>();
}
TYPE(StaticQuestTypeConfig, Bridge) {
  Member("a1", &StaticQuestTypeConfig::IconAssetId);
  Member("n", &StaticQuestTypeConfig::NameTag);
  Member("delay", &StaticQuestTypeConfig::DelayNotification).Read<BoolConverter>();
}
TYPE(StaticQuestsGroup, Bridge) {
  Member("reward", &StaticQuestsGroup::Reward);
  Member("reqlvl", &StaticQuestsGroup::RequiredLevel);
  Member("d", &StaticQuestsGroup::DurationHours);
  Member("nt", &StaticQuestsGroup::NameTag);
  Member("a", &StaticQuestsGroup::Achievements);
  Member("i", &StaticQuestsGroup::IconId);
  Member("b", &StaticQuestsGroup::BannerId);
  Member("is_newb", &StaticQuestsGroup::IsForNewbies).Read<BoolConverter>();
  Member("p", &StaticQuestsGroup::PopupAssetId);
  Member("r", &StaticQuestsGroup::RewardAssetId);
  Member("mreward", &StaticQuestsGroup::MilestonesId);
  Member("c", &StaticQuestsGroup::BarColor);
}

static const Data::StaticGroup<StaticQuests> questsGroup("static_quests");
static const Data::StaticGroup<StaticQuestsGroups> questsGroupsGroup("static_questgroups");
static const Data::StaticGroup<StaticQuestTypeConfigs> questTypesGroup("static_questtypeconfigs");

// A group without a list gives an empty one, so callers need no null check.
std::vector<std::uint64_t> StaticQuestsGroup::GetAchievementsIds() const {
  return Achievements ? Achievements->Value() : std::vector<std::uint64_t>();
}

// With the ids {40, 41, 42}, quest 41 has the number 1. The order of the list therefore matters:
// moving a quest would make it read another quest's bits.
std::int32_t StaticQuestsGroup::NumberOf(std::uint64_t questId) const {
  const auto ids = GetAchievementsIds();
  const auto found = std::ranges::find(ids, questId);
  return found == ids.end() ? -1 : static_cast<std::int32_t>(found - ids.begin());
}

// The lookup with one argument comes from LazyMap and ignores the level, which is checked here.
StaticQuestsGroups::Held StaticQuestsGroups::Get(std::uint64_t id, std::int32_t playerLevel) const {
  const Held& group = Get(id);
  return group && group->AreMetRequirements(playerLevel) ? group : nullptr;
}

std::vector<StaticQuestsGroups::Held> StaticQuestsGroups::GetAllForNewbies(const Player* player,
                                                                           const Model::PlayerQuests* playerQuests,
                                                                           std::int64_t now) const {
  std::vector<Held> groups;
  // Once the player has completed the newcomers' achievements, no group is offered, whatever the
  // records say.
  if (playerQuests == nullptr || (player != nullptr && player->NewbieAchievementsCompleted.Value())) return groups;
  const std::int32_t level = player == nullptr ? 0 : player->Level.Value();
  for (const Held& group : GetAll()) {
    const auto record = playerQuests->Get(group->Key);
    // An end of 0 means not running here, unlike in a season, where 0 means no bound.
    const bool isRunning = record && record->EndTimestamp.Value() > now;
    if (group->IsForNewbies && isRunning && group->AreMetRequirements(level)) groups.push_back(group);
  }
  // Sorted by key, so the result does not depend on the order in which the map hands out its
  // groups.
  std::ranges::sort(groups, {}, &StaticQuestsGroup::Key);
  return groups;
}

}  // namespace Zemlo
