/*
 * Describes the serialized form of applications, invitations and records of guilds that were left,
 * and works out the order of applications and the block on rejoining. A block is not stored: it is
 * computed from the time of leaving on each query, so the caller has to pass the current time in
 * the same unit, seconds.
 */
#include "game/model/guilds/GuildRecruitment.h"

namespace Zemlo {

TYPE(GuildApplication, Bridge) {
  Member("p", &GuildApplication::PlayerId);
  Member("g", &GuildApplication::GuildId);
  Member("ts", &GuildApplication::Timestamp);
  Member("m", &GuildApplication::Message);
}
TYPE(GuildInvitationSender, Bridge) {
  Member("id", &GuildInvitationSender::Id);
}
TYPE(GuildInvitationInfo, Bridge) {
  Member("id", &GuildInvitationInfo::Id);
}
TYPE(GuildInvitation, Bridge) {
  Member("invitation_id", &GuildInvitation::Id);
  Member("from_user", &GuildInvitation::Sender);
  Member("to_guild", &GuildInvitation::Guild);
  Member("m", &GuildInvitation::Message);
  Member("is_auto", &GuildInvitation::IsAutoData);
}
// Adds no keys to those of GuildInvitation; Seen is local state and is not in the table.
TYPE(NewGuildInvitation, GuildInvitation) {}
TYPE(GuildLeft, Bridge) {
  Member("id", &GuildLeft::Id);
  Member("ts", &GuildLeft::Timestamp);
}

std::vector<std::shared_ptr<GuildApplication>> GuildApplicationList::GetInChronologicalOrder() const {
  std::vector<std::shared_ptr<GuildApplication>> applications;
  for (const auto& [id, application] : Value()) {
    if (application) applications.push_back(application);
  }
  // Applications with equal timestamps keep their map order because the sort is stable.
  std::ranges::stable_sort(applications, std::ranges::greater(),
                           [](const auto& application) { return application->Timestamp.Value(); });
  return applications;
}

std::int64_t GuildLeft::BlockEndTimestamp() const {
  // This is 604800 seconds, so leaving at 1000 blocks the player until 605800.
  constexpr std::int64_t sevenDays = 7 * 24 * 60 * 60;
  return Timestamp.Value() + sevenDays;
}

std::shared_ptr<GuildLeft> GuildsLeft::GetBlockedInfo(std::int64_t guildId, std::int64_t currentTimestamp) const {
  const auto left = std::ranges::find_if(Value(), [&](const auto& one) { return one && one->Id.Value() == guildId; });
  // The end time itself still counts as blocked. The test against end() has to come first because
  // the iterator is dereferenced after it.
  return left != Value().end() && (*left)->BlockEndTimestamp() >= currentTimestamp ? *left : nullptr;
}

}  // namespace Zemlo
