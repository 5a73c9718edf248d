/*
 * Keeps the public profiles of players by id. A profile gets its data from the server, its id from
 * SetKey, and its display name and activity time from OtherPlayer. Each update is enclosed by two
 * hooks that stop the activity time from going backwards.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/data/Map.h"
#include "game/config/season/PlayerSeasonPassData.h"
#include "game/model/player/OtherPlayer.h"
#include "parts/core/contracts/PlayerContracts.h"

namespace Zemlo {

// A player's public profile.
class PlayerInfo : public Bridge, public IPlayerInfo, public OtherPlayer {
 public:
  std::int64_t Id = 0;
  Primitive<std::int64_t> GuildId;
  PrimitiveBuffered<std::int64_t> Energy;
  PrimitiveBuffered<std::int32_t> Shields;
  PrimitiveBuffered<std::int64_t> Xp;
  PrimitiveBuffered<std::int64_t> XpForCurrentLevel;
  Primitive<std::int64_t> XpForNextLevel;
  Primitive<std::int64_t> XpSaveTimestamp;
  Primitive<std::int32_t> Level;
  PrimitiveBuffered<std::int64_t> Gems;
  Primitive<std::string> InfoMessage;
  Primitive<std::int32_t> ShieldsBroken;
  Primitive<std::int64_t> AvatarTimestamp;
  Primitive<std::string> CountryCode;
  std::shared_ptr<PlayerSeasonPassData> SeasonPassData;

  void SetKey(std::int64_t key) { Id = key; }

 protected:
  // Saves the old time before the update overwrites it. If the record holds 200 and the update
  // brings 180, this call keeps 200 and the one in OnUpdate leaves it there; without this call the
  // time would drop to 180.
  void BeforeUpdate() override { KeepLaterTimestamp(); }
  void OnUpdate() override { KeepLaterTimestamp(); }

 private:
  // Lets the member table reach _lastTimestampData, which is protected in OtherPlayer.
  friend struct PlayerInfoType;
};

class PlayersInfo : public Map<std::int64_t, PlayerInfo>, public IPlayersInfo {
 public:
  PlayersInfo() { UseLastUpdatedMembers = true; }

  std::shared_ptr<PlayerInfo> GetPlayer(std::int64_t id) const { return Get(id); }

 protected:
  // The same lookup as GetPlayer, but typed for code that knows only the interface.
  std::shared_ptr<IPlayerInfo> FindPlayer(std::int64_t id) const override { return Get(id); }
};

}  // namespace Zemlo
