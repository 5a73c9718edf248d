#include "game/events/quests/model/QuestsDataProvider.h"

#include "game/config/StaticData.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/league/Season.h"

namespace Zemlo {

namespace {

template <class TTable, class TKey>
typename TTable::Held FindQuestsEntry(const TKey& key) {
  StaticData* data = GameServices::StaticData();
  return data == nullptr ? nullptr : data->Get<TTable>().Get(key);
}

const Player* QuestsPlayer() {
  return Live().Player.get();
}

}  // namespace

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
  const Root* root = GameServices::Data();
  return SeasonExtensions::QuestsGroups(root == nullptr ? nullptr : root->Season.get());
}

std::shared_ptr<StaticQuest> QuestsDataProvider::Quest(std::uint64_t id) {
  return FindQuestsEntry<StaticQuests>(id);
}
std::shared_ptr<StaticQuestTypeConfig> QuestsDataProvider::QuestType(const StaticQuest* quest) {
  return quest == nullptr ? nullptr : FindQuestsEntry<StaticQuestTypeConfigs>(quest->TypeId);
}
std::shared_ptr<StaticQuestsGroup> QuestsDataProvider::Group(std::uint64_t id) {
  StaticData* data = GameServices::StaticData();
  const Player* player = QuestsPlayer();
  return data == nullptr ? nullptr
                         : data->Get<StaticQuestsGroups>().Get(id, player == nullptr ? 0 : player->Level.Value());
}
std::shared_ptr<StaticMilestoneReward> QuestsDataProvider::Milestones(const StaticQuestsGroup* group) {
  return group == nullptr ? nullptr : FindQuestsEntry<StaticMilestoneRewards>(group->MilestonesId);
}

std::vector<QuestsDataProvider::RunningGroup> QuestsDataProvider::RunningGroups(bool forNewbies) {
  std::vector<RunningGroup> running;
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  if (StaticData* data = GameServices::StaticData(); forNewbies && data != nullptr) {
    const auto groups = data->Get<StaticQuestsGroups>().GetAllForNewbies(QuestsPlayer(), PlayerQuests().get(), now);
    for (const auto& group : groups) running.push_back({group, PlayerQuest(group->Key)->EndTimestamp.Value()});
  } else if (const auto season = SeasonGroups(); !forNewbies && season) {
    for (const auto& active : season->GetAllActive(now)) {
      if (const auto group = Group(active->Id.Value())) running.push_back({group, active->EndTimestamp.Value()});
    }
  }
  return running;
}

}  // namespace Zemlo
