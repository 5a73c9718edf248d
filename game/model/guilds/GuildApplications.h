#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/data/Array.h"
#include "framework/data/Map.h"

// How players come into a guild, and leave it.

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

// Who wants to join the player's guild.
class GuildApplicationList : public Map<std::int64_t, GuildApplication> {
 public:
  // The newest first.
  std::vector<std::shared_ptr<GuildApplication>> GetInChronologicalOrder() const;
};

// The player's own application that nobody has answered.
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

  bool IsAuto() const { return IsAutoData > 0; }  // no player wrote it
};

class GuildInvitationList : public Array<GuildInvitation> {};

class NewGuildInvitation : public GuildInvitation {
 public:
  bool Seen = false;

 protected:
  void OnUpdate() override { Seen = false; }
};

// The answer to inviting somebody: empty when the invitation was sent, else a text tag.
struct GuildInvitationStatus : Primitive<std::string, GuildInvitationStatus>, IEventData {};

struct GuildRecommendationStatus : Primitive<std::int32_t, GuildRecommendationStatus>, IEventData {
  bool ShowGuildRecommendationPopup() const { return Value() > 0; }
};

class GuildLeft : public Bridge {
 public:
  Primitive<std::int64_t> Id;
  Primitive<std::int64_t> Timestamp;

  std::int64_t BlockEndTimestamp() const;  // until then the player cannot come back
};

class GuildsLeft : public Array<GuildLeft> {
 public:
  // None when the player may join the guild.
  std::shared_ptr<GuildLeft> GetBlockedInfo(std::int64_t guildId, std::int64_t currentTimestamp) const;
};

class GuildSearchResult : public Array<std::int64_t> {
 public:
  bool ManualClear = false;  // emptied by the view itself

 protected:
  void OnUpdate() override { ManualClear = false; }
};

}  // namespace Zemlo
