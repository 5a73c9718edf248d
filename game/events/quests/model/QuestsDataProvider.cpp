/*
 * Joins the player's live data with the static quest tables, so that panels need not know where
 * either is kept. The small getters look things up afresh on each call and pass a missing parent
 * on as null. RunningGroups builds on them and gives season groups and newcomers' groups one
 * shape, a group with its end.
 */
#include "game/events/quests/model/QuestsDataProvider.h"

#include "game/config/StaticData.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/league/Season.h"

namespace Zemlo {

std::shared_ptr<Model::PlayerQuests> QuestsDataProvider::PlayerQuests() {
  return Live().Get<Model::PlayerQuests>();
}
std::shared_ptr<PlayerQuest> QuestsDataProvider::PlayerQuest(std::uint64_t groupId) {
  const auto quests = PlayerQuests();
  return quests ? quests->Get(groupId) : nullptr;
}
std::shared_ptr<CompletedQuest> QuestsDataProvider::CompletedQuest() {
  return Live().Get<Zemlo::CompletedQuest>();
}
std::shared_ptr<SeasonQuestsGroups> QuestsDataProvider::SeasonGroups() {
  return SeasonExtensions::QuestsGroups(Live().Season.get());
}

std::shared_ptr<StaticQuest> QuestsDataProvider::Quest(std::uint64_t id) {
  return GameServices::StaticData()->Get<StaticQuests>().Get(id);
}
std::shared_ptr<StaticQuestTypeConfig> QuestsDataProvider::QuestType(const StaticQuest* quest) {
  return quest == nullptr ? nullptr : GameServices::StaticData()->Get<StaticQuestTypeConfigs>().Get(quest->TypeId);
}
// Without a player the level counts as 0, which leaves just the groups that require no level.
std::shared_ptr<StaticQuestsGroup> QuestsDataProvider::Group(std::uint64_t id) {
  const auto& player = Live().Player;
  return GameServices::StaticData()->Get<StaticQuestsGroups>().Get(id, player ? player->Level.Value() : 0);
}
std::shared_ptr<StaticMilestoneReward> QuestsDataProvider::Milestones(const StaticQuestsGroup* group) {
  return group == nullptr ? nullptr
                          : GameServices::StaticData()->Get<StaticMilestoneRewards>().Get(group->MilestonesId);
}

std::vector<QuestsDataProvider::RunningGroup> QuestsDataProvider::RunningGroups(bool forNewbies) {
  std::vector<RunningGroup> running;
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  if (forNewbies) {
    const auto groups = GameServices::StaticData()->Get<StaticQuestsGroups>().GetAllForNewbies(
        Live().Player.get(), PlayerQuests().get(), now);
    // The record can be used unchecked, because GetAllForNewbies returns only groups that have
    // one. The end is the player's own, not one from the static data.
    for (const auto& group : groups) running.push_back({group, PlayerQuest(group->Key)->EndTimestamp.Value()});
  } else if (const auto season = SeasonGroups()) {
    for (const auto& active : season->GetAllActive(now)) {
      // A season may list a group that the static data lacks or that is above the player's level.
      // Such a group is left out.
      if (const auto group = Group(active->Id.Value())) running.push_back({group, active->EndTimestamp.Value()});
    }
  }
  return running;
}

}  // namespace Zemlo
