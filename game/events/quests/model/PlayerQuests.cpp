#include "game/events/quests/model/PlayerQuests.h"

#include "framework/data/RootMembers.h"

namespace Zemlo {

TYPE(PlayerQuest, Bridge) {
  Member("id", &PlayerQuest::GroupId);
  Member("reward_tkn", &PlayerQuest::RewardsTaken);
  Member("v2", &PlayerQuest::Progress);
  Member("complete_tkn", &PlayerQuest::QuestsCompleted);
  Member("group_reward", &PlayerQuest::GroupReward);
  Member("pts", &PlayerQuest::Points);
  Member("milestone_tkn", &PlayerQuest::MilestonesTaken);
  Member("e", &PlayerQuest::EndTimestamp);
}

static const Data::RootMember<Model::PlayerQuests> PlayerQuestsMember("player_quests");
static const Data::RootMember<CompletedQuest> CompletedQuestMember("comp_quest");

void CompletedQuest::Clear() {
  _value = 0;
  _reported.clear();
}

bool CompletedQuest::UpdateInternal(Bridge& other, bool) {
  _value = static_cast<CompletedQuest&>(other)._value;
  if (_value != 0) _reported.push_back(_value);
  return true;
}

}  // namespace Zemlo
