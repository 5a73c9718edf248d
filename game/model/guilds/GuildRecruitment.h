#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/data/Array.h"
#include "framework/data/Map.h"

// Data for joining and leaving guilds.

namespace Zemlo {

class GuildApplication : public Bridge {
 public:
  std::int64_t Id = 0;
  Primitive<std::int64_t> PlayerId;
  Primitive<std::int64_t> GuildId;
  Primitive<std::int64_t> Timestamp;
  Primitive<std::string> Message;

  void SetKey(std::int64_t key) { Id = key; }
};

// Applications to the player's guild.
class GuildApplicationList : public Map<std::int64_t, GuildApplication> {
 public:
  // Returns the applications newest first.
  std::vector<std::shared_ptr<GuildApplication>> GetInChronologicalOrder() const;
};

// The id of the player's own pending application.
struct GuildApplicationStatus : Primitive<std::int64_t, GuildApplicationStatus>, IEventData {
  bool HasBeenSent() const { return Value() > 0; }
};

class GuildInvitationSender : public Bridge {
 public:
  std::int64_t Id = 0;
};
class GuildInvitationInfo : public Bridge {
 public:
  std::int64_t Id = 0;
};

class GuildInvitation : public Bridge {
 public:
  std::int64_t Id = 0;
  std::shared_ptr<GuildInvitationSender> Sender;
  std::shared_ptr<GuildInvitationInfo> Guild;
  Primitive<std::string> Message;
  std::int32_t IsAutoData = 0;

  bool IsAuto() const { return IsAutoData > 0; }  // not sent by a player
};

class GuildInvitationList : public Array<GuildInvitation> {};

class NewGuildInvitation : public GuildInvitation {
 public:
  bool Seen = false;

 protected:
  void OnUpdate() override { Seen = false; }
};

// The result of an invitation: empty on success, otherwise a translation tag.
struct GuildInvitationStatus : Primitive<std::string, GuildInvitationStatus>, IEventData {};

struct GuildRecommendationStatus : Primitive<std::int32_t, GuildRecommendationStatus>, IEventData {
  bool ShowGuildRecommendationPopup() const { return Value() > 0; }
};

class GuildLeft : public Bridge {
 public:
  Primitive<std::int64_t> Id;
  Primitive<std::int64_t> Timestamp;

  std::int64_t BlockEndTimestamp() const;  // the player cannot rejoin before this time
};

class GuildsLeft : public Array<GuildLeft> {
 public:
  // Returns null if the player may join the guild.
  std::shared_ptr<GuildLeft> GetBlockedInfo(std::int64_t guildId, std::int64_t currentTimestamp) const;
};

class GuildSearchResult : public Array<std::int64_t> {
 public:
  bool ManualClear = false;  // cleared locally for a new search

 protected:
  void OnUpdate() override { ManualClear = false; }
};

}  // namespace Zemlo
