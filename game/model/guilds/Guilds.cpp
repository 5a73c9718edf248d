/*
 * Maps serialized keys to a guild's fields and searches the known guilds for a member. A member is
 * found in two steps: first the guild whose member map has the id, then the entry in that map.
 * There is no index from player to guild, so each search walks the guilds until one matches. Null
 * guilds and guilds without a member map are skipped.
 */
#include "game/model/guilds/Guilds.h"

namespace Zemlo {

// The default name, GuildType, would clash with the enum.
TYPE_AS(GuildTable, Guild, Bridge) {
  Member("n", &Guild::Name);
  Member("battles", &Guild::BattleIds);
  Member("desc", &Guild::Description);
  Member("p", &Guild::Power);
  Member("pgs", &Guild::PowerGuildSearch);
  Member("c", &Guild::Country);
  Member("members", &Guild::Members);
  Member("m", &Guild::MembersCountServerData);
  Member("banner", &Guild::Banner);
  Member("reqlvl", &Guild::ReqLevel);
  Member("all_msg_ts", &Guild::GmMessageCooldownTs);
  Member("pin_exp", &Guild::PinExpiredTs);
  Member("pin_msg", &Guild::PinMessage);
  Member("div", &Guild::Division);
  Member("open", &Guild::IsOpen);
  Member("my_c_cnt", &Guild::MembersFromMyCountryCount);
  Member("application_sent", &Guild::ApplicationSent);
  Member("invitation_exists", &Guild::InvitationExists);
  Member("after_tut_cnt", &Guild::MembersAfterTutorialServerCount);
}

GuildType Guild::GuildType() const {
  // A guild whose flag was not sent counts as open; only a sent value of zero or less closes it.
  // The enum needs its namespace because the method has the same name.
  return !IsOpen.IsSent() || IsOpen.Value() > 0 ? Zemlo::GuildType::Open : Zemlo::GuildType::Close;
}

std::string Guild::GetMembersCsv() const {
  std::string csv;
  if (!Members) return csv;
  // Only the keys are used, so bots appear with their negative ids. The comma goes before each id
  // but the first, which leaves none at the end.
  for (const auto& [id, member] : Members->Value()) csv += (csv.empty() ? "" : ",") + std::to_string(id);
  return csv;
}

std::vector<std::shared_ptr<Guild>> Guilds::GetAll() const {
  std::vector<std::shared_ptr<Guild>> all;
  for (const auto& [id, guild] : Value()) {
    if (guild) all.push_back(guild);
  }
  return all;
}

std::shared_ptr<Guild> Guilds::FindGuildByGuildMember(std::int64_t heroId) const {
  // Zero stands for no player. Negative ids must pass, since they belong to bots.
  if (heroId == 0) return nullptr;
  for (const auto& [id, guild] : Value()) {
    if (guild && guild->Members && guild->Members->Has(heroId)) return guild;
  }
  return nullptr;
}

std::shared_ptr<GuildMember> Guilds::FindGuildMember(std::int64_t id) const {
  const auto guild = FindGuildByGuildMember(id);
  // A guild returned by the search has a member map, so Members needs no second null check.
  return guild ? guild->Members->GetMember(id) : nullptr;
}

void Guilds::MarkAllGuildMembersDirty() {
  for (const auto& [id, guild] : Value()) {
    // This only sets a flag; the current members stay readable until an update arrives.
    if (guild && guild->Members) guild->Members->ClearWhenKeysAreDifferentOnce = true;
  }
}

}  // namespace Zemlo
