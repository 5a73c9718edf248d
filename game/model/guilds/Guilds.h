/*
 * Holds guilds by id, each with its own map of members, so a player can be reached through a known
 * guild or by a search over all guilds. The nested objects are shared pointers that start as null,
 * so code must test them before use. Id comes from SetKey and has no entry in the field table.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/data/Array.h"
#include "framework/data/Map.h"
#include "game/model/guilds/GuildBannerLook.h"
#include "game/model/guilds/GuildMembers.h"

namespace Zemlo {

enum class GuildType { Close, Open };

class Guild : public Bridge {
 public:
  std::int64_t Id = 0;
  Primitive<std::string> Name;
  std::shared_ptr<Array<std::int64_t>> BattleIds;
  Primitive<std::string> Description;
  Primitive<std::int64_t> Power;
  Primitive<std::int64_t> PowerGuildSearch;
  Primitive<std::string> Country;
  // Null until member data has been set, even when MembersCountServerData already has a value.
  std::shared_ptr<GuildMembers> Members;
  Primitive<std::int32_t> MembersCountServerData;
  std::shared_ptr<GuildBannerLook> Banner;
  Primitive<std::int32_t> ReqLevel;  // minimum level to join
  Primitive<std::int64_t> GmMessageCooldownTs;
  Primitive<std::int64_t> PinExpiredTs;
  Primitive<std::string> PinMessage;
  Primitive<std::int32_t> Division;
  // Read it through GuildType(), which also covers the case that no value was sent.
  Primitive<std::int32_t> IsOpen;
  Primitive<std::int32_t> MembersFromMyCountryCount;
  Primitive<std::int32_t> ApplicationSent;
  Primitive<std::int32_t> InvitationExists;
  Primitive<std::int32_t> MembersAfterTutorialServerCount;

  void SetKey(std::int64_t key) { Id = key; }
  // Inside the class the plain name GuildType means this method, so the enum has to be qualified.
  Zemlo::GuildType GuildType() const;
  // Uses the transmitted number, not the size of Members, so it works without a member list and
  // may differ from that list.
  std::int32_t MembersCount() const { return MembersCountServerData.Value(); }
  std::string GetMembersCsv() const;  // e.g. "12,34"
};

// All guilds known to the client.
class Guilds : public Map<std::int64_t, Guild> {
 public:
  std::shared_ptr<Guild> GetGuild(std::int64_t guildId) const { return Get(guildId); }
  std::vector<std::shared_ptr<Guild>> GetAll() const;
  std::shared_ptr<GuildMember> FindGuildMember(std::int64_t id) const;
  std::shared_ptr<Guild> FindGuildByGuildMember(std::int64_t heroId) const;

  // Makes the next update replace each member list whose ids differ, instead of merging into it.
  void MarkAllGuildMembersDirty();
};

}  // namespace Zemlo
