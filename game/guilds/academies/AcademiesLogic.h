#pragma once

#include <cstdint>
#include <string>

#include "framework/core/EventsHub.h"
#include "game/flow/Actions.h"
#include "game/guilds/academies/Academies.h"

namespace Zemlo {

struct SeenAcademyInviteEventData : IEventData {};

// What the player may do about academies: guilds that train players for a senior one, the prime guild. A reason of a
// refusal is a translation tag; it is empty if there is nothing to explain.
class AcademiesLogic {
 public:
  static AcademiesLogic& Instance();

  bool CanAddAnyAcademy(std::int64_t guildId, std::string& failReason) const;
  bool CanAddAcademy(std::int64_t guildId, std::int64_t academyGuildId, std::string& failReason) const;

  // These block input until they are answered, so that a second tap sends nothing.

  void SendAcademyRequest(std::int64_t guildId) const;  // an invitation
  // Answer the invitation of the player's guild.
  void Accept(Done onFinish) const;
  void Reject(Done onFinish) const;

  void RemoveAcademy(std::int64_t guildId) const;
  void GiveUpAcademy() const;  // after a confirmation

  bool CanGiveUpAcademy() const;
  bool ShouldDisplayAcademyTab(std::int64_t guildId) const;
  Academies GetAcademiesPreview(std::int64_t guildId) const;
  bool DidISeeAcademyInvite() const;  // also true if there is none
  void UpdateLastSeenAcademies() const;
  void AcademiesSearch(const std::string& name, const std::string& country, Finished onFinish) const;
};

bool AmIGuildMaster();
// Empty if the guild is null.
std::string GuildTitle(const Guild* guild);

}  // namespace Zemlo
