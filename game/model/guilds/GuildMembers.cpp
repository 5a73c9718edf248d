/*
 * Maps serialized keys to a member's fields and answers questions about a guild's member map: who
 * leads it, who the deputies are, how the members rank and who ranks best. The queries walk the
 * map anew and skip null entries, so there is no cached order to refresh after an update. The best
 * member is picked from the ranked list, so a change to the ranking changes that choice too.
 */
#include "game/model/guilds/GuildMembers.h"

#include <tuple>

namespace Zemlo {

TYPE(GuildMember, Bridge) {
  Member("name", &GuildMember::NameData);
  Member("lts", &GuildMember::_lastTimestampData);
  Member("lvl", &GuildMember::Level);
  Member("gm", &GuildMember::GuildMaster);
  Member("deputy", &GuildMember::Deputy);
  Member("xp", &GuildMember::Xp);
  Member("av", &GuildMember::AvatarTimestamp);
  Member("cc", &GuildMember::CountryCode);
  Member("lvlup_ts", &GuildMember::LevelUpTimestamp);
  Member("is_tut", &GuildMember::IsTutorialUser);
  Member("spass", &GuildMember::SeasonPassData);
}

GuildMembers::Member GuildMembers::GetGuildMaster() const {
  for (const auto& [id, member] : Value()) {
    if (member && member->GuildMaster.Value()) return member;
  }
  return nullptr;
}

GuildMembers::List GuildMembers::GetDeputies() const {
  List deputies;
  for (const auto& [id, member] : Value()) {
    if (member && member->Deputy.Value()) deputies.push_back(member);
  }
  return deputies;
}

GuildMembers::List GuildMembers::GetMembers(bool botsAtTheEnd) const {
  // The ordering must stay consistent for members with missing fields.
  const auto rank = [botsAtTheEnd](const Member& member) {
    // Tuples compare from left to right and false sorts before true, so level counts only between
    // members with equal flags. The level is widened before negation because the lowest 32-bit
    // value has no 32-bit negative. Level 30 reached at 500 gives (false, false, -30, 500) and
    // comes before level 30 reached at 900.
    return std::tuple(botsAtTheEnd && member->IsTutorialUser.Value(), botsAtTheEnd && member->Id < 0,
                      -std::int64_t(member->Level.Value()), member->LevelUpTimestamp.Value());
  };
  List members;
  for (const auto& [id, member] : Value()) {
    if (member) members.push_back(member);
  }
  std::ranges::stable_sort(members, {}, rank);
  return members;
}

GuildMembers::Member GuildMembers::GetTheBestMember(bool ignoreMyself, std::int64_t playerId) const {
  const List members = GetMembers(false);
  const auto mayBe = [&](const Member& member) { return !ignoreMyself || member->Id != playerId; };
  auto best = std::ranges::find_if(members, [&](const Member& member) { return member->Id >= 0 && mayBe(member); });
  // The second search admits bots. It still finds nothing if the list is empty or holds only the
  // excluded player.
  if (best == members.end()) best = std::ranges::find_if(members, mayBe);
  return best == members.end() ? nullptr : *best;
}

}  // namespace Zemlo
