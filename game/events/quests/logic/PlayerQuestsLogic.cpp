/*
 * Answers questions about the player's progress in quest groups by joining the static groups with
 * the player's records. It keeps no state, so each answer reflects the data provider at the time
 * of the call. Quests are matched to a record by their number in the group, not by their id.
 */
#include "game/events/quests/logic/PlayerQuestsLogic.h"

#include <algorithm>

#include "game/events/quests/model/QuestsDataProvider.h"
#include "game/flow/GameServices.h"

namespace Zemlo::Logic {

TYPE(PlayerQuests, Component) {}

void PlayerQuests::OnEnable() {
  if (Services::Initialized()) Services::Core()->AddSceneService<PlayerQuests>(this);
}
// Removal needs no check for initialized services, unlike adding.
void PlayerQuests::OnDisable() {
  GameServices::RemoveService<PlayerQuests>(this);
}

// Returns the group's quests, filtered if completed is given, otherwise sorted for display. Ids
// without a static quest are left out.
PlayerQuests::Quests PlayerQuests::Get(std::uint64_t groupId, std::optional<bool> completed) const {
  Quests quests;
  const auto group = QuestsDataProvider::Group(groupId);
  if (!group) return quests;
  for (const std::uint64_t id : group->GetAchievementsIds()) {
    if (auto quest = QuestsDataProvider::Quest(id)) quests.push_back(std::move(quest));
  }
  const auto record = QuestsDataProvider::PlayerQuest(groupId);
  if (completed) {
    std::erase_if(quests, [&](const auto& quest) {
      return !record || record->IsQuestCompleted(group->NumberOf(quest->Key)) != *completed;
    });
  } else if (record) {
    // False sorts before true, so quests with a reward to claim come first (false, false), then
    // unfinished ones (false, true), then claimed ones (true, false). The stable sort keeps the
    // group's order within each part.
    std::ranges::stable_sort(quests, {}, [&](const auto& quest) {
      const std::int32_t number = group->NumberOf(quest->Key);
      return std::pair(record->IsRewardTaken(number), !record->IsQuestCompleted(number));
    });
  }
  return quests;
}

// Unresolved ids are missing from both counts: with 5 ids of which 4 resolve, 4 completed quests
// are enough. A group without completed quests gives false, even an empty one.
bool PlayerQuests::AreAllCompleted(std::uint64_t groupId) const {
  const std::size_t completed = Get(groupId, true).size();
  return completed > 0 && completed >= Get(groupId).size();
}

bool PlayerQuests::CanClaimAnyReward(std::uint64_t groupId) const {
  const auto record = QuestsDataProvider::PlayerQuest(groupId);
  const auto group = QuestsDataProvider::Group(groupId);
  if (!record || !group) return false;
  // Numbers start at 0. One finished quest with an unclaimed reward settles the answer.
  for (std::int32_t number = 0; number < group->AchievementsCount(); ++number) {
    if (record->IsQuestCompleted(number) && !record->IsRewardTaken(number)) return true;
  }
  // The group's own reward needs all quests completed, which is checked last because it builds two
  // lists.
  const bool hasReward = group->Reward && !group->Reward->Get().empty();
  return hasReward && !record->IsGroupRewardTaken() && AreAllCompleted(groupId);
}

// A completed value of 0 means that there is no such quest.
bool PlayerQuests::IsCompletedAchievementInGroup(std::uint64_t groupId) const {
  const auto completed = QuestsDataProvider::CompletedQuest();
  const auto group = QuestsDataProvider::Group(groupId);
  return completed && group && completed->Value() != 0 && group->NumberOf(completed->Value()) >= 0;
}

bool PlayerQuests::ShouldShowBadge(std::uint64_t groupId) const {
  return CanClaimAnyReward(groupId);  // the last completed quest may have been collected on the home screen
}

// Goes through the newcomers' groups by required level and returns the first quest that is
// unfinished or unclaimed.
std::optional<PlayerQuests::GroupAndQuest> PlayerQuests::GetHomeBannerNewbieQuest() const {
  auto groups = QuestsDataProvider::RunningGroups(/*forNewbies=*/true);
  std::ranges::stable_sort(groups, {}, [](const auto& running) { return running.Group->RequiredLevel; });
  for (const auto& running : groups) {
    const auto& group = running.Group;
    const auto record = QuestsDataProvider::PlayerQuest(group->Key);
    std::shared_ptr<StaticQuest> last;
    for (const std::uint64_t id : group->GetAchievementsIds()) {
      const auto quest = QuestsDataProvider::Quest(id);
      if (!quest) continue;
      const std::int32_t number = group->NumberOf(id);
      if (!record->IsQuestCompleted(number) || !record->IsRewardTaken(number)) return GroupAndQuest(group, quest);
      last = quest;
    }
    // All quests are claimed but the group reward isn't, so the last quest keeps the banner on
    // this group. Once that is taken too, the next group gets its turn.
    if (last && !record->IsGroupRewardTaken()) return GroupAndQuest(group, last);
  }
  return {};
}

}  // namespace Zemlo::Logic
