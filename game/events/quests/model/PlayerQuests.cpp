/*
 * Maps the player's quest records to their wire names and merges news about completed quests. Each
 * read fills a fresh list of reports, and each update adds to it until someone takes them.
 */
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

// A 0 reports nothing, as it only says that the player has seen the last quest.
void CompletedQuest::ReadJson(JsonReader& reader) {
  ReadValue(reader, _value);
  if (_value != 0) _reported = {_value};
}

// The value is replaced but reports add up: 7 followed by 9 leaves the value 9 and the reports {7,
// 9}.
bool CompletedQuest::UpdateInternal(Bridge& other, bool) {
  const auto& incoming = static_cast<CompletedQuest&>(other);
  _value = incoming._value;
  _reported.insert(_reported.end(), incoming._reported.begin(), incoming._reported.end());
  return true;
}

}  // namespace Zemlo
