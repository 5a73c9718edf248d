/*
 * Reads a season's quest groups and tells which of them run at a given time and when the next one
 * starts. The caller passes the time in, so one moment can serve several questions.
 */
#include "game/events/quests/model/SeasonQuestsGroups.h"

#include <algorithm>

#include "game/model/league/Season.h"

namespace Zemlo {

TYPE(SeasonQuestsGroup, Bridge) {
  Member("id", &SeasonQuestsGroup::Id);
  Member("s", &SeasonQuestsGroup::StartTimestamp);
  Member("e", &SeasonQuestsGroup::EndTimestamp);
}

// The start is included and the end is not: a group from 100 to 200 runs at 100 and at 199, but no
// longer at 200.
bool SeasonQuestsGroup::AreMetRequirements(std::int64_t now) const {
  const std::int64_t start = StartTimestamp.Value();
  const std::int64_t end = EndTimestamp.Value();
  return (start <= 0 || now >= start) && (end <= 0 || now < end);
}

std::vector<std::shared_ptr<SeasonQuestsGroup>> SeasonQuestsGroups::GetAllActive(std::int64_t now) const {
  std::vector<std::shared_ptr<SeasonQuestsGroup>> active;
  for (const auto& [id, group] : Value()) {
    if (group && group->AreMetRequirements(now)) active.push_back(group);
  }
  return active;
}

// Groups without a start bound are skipped, as 0 is not after now. With now at 150 and starts at
// 100, 300 and 200, the result is 200.
std::optional<std::int64_t> SeasonQuestsGroups::GetNextStart(std::int64_t now) const {
  std::optional<std::int64_t> next;
  for (const auto& [id, group] : Value()) {
    if (!group || group->StartTimestamp.Value() <= now) continue;
    next = std::min(next.value_or(group->StartTimestamp.Value()), group->StartTimestamp.Value());
  }
  return next;
}

std::shared_ptr<SeasonQuestsGroups> SeasonExtensions::QuestsGroups(const Season* season) {
  return season == nullptr ? nullptr : season->GetExtensionData<std::shared_ptr<SeasonQuestsGroups>>("quest_groups");
}

}  // namespace Zemlo
