#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/data/Map.h"
#include "game/config/season/PlayerSeasonPassData.h"
#include "game/model/player/OtherPlayer.h"

namespace Zemlo {

class GuildMember : public Bridge, public OtherPlayer {
 public:
  std::int64_t Id = 0;  // negative for bots
  Primitive<std::int32_t> Level;
  Primitive<bool> GuildMaster;
  Primitive<bool> Deputy;
  Primitive<std::int64_t> Xp;
  Primitive<std::int64_t> AvatarTimestamp;
  Primitive<std::string> CountryCode;
  Primitive<std::int64_t> LevelUpTimestamp;
  Primitive<bool> IsTutorialUser;
  std::shared_ptr<PlayerSeasonPassData> SeasonPassData;

  void SetKey(std::int64_t key) { Id = key; }

 protected:
  void BeforeUpdate() override { KeepLaterTimestamp(); }
  void OnUpdate() override { KeepLaterTimestamp(); }

 private:
  friend struct GuildMemberType;
};

class GuildMembers : public Map<std::int64_t, GuildMember> {
 public:
  using Member = std::shared_ptr<GuildMember>;
  using List = std::vector<Member>;

  Member GetMember(std::int64_t id) const { return Get(id); }
  Member GetGuildMaster() const;
  List GetDeputies() const;

  // Sorted by descending level, then by level-up time. With `botsAtTheEnd`, bots and tutorial players come last.
  List GetMembers(bool botsAtTheEnd) const;
  // Returns a bot only if there is no other candidate.
  Member GetTheBestMember(bool ignoreMyself, std::int64_t playerId) const;
};

}  // namespace Zemlo
