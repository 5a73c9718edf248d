#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/data/Array.h"
#include "game/config/items/ItemType.h"
#include "game/config/season/PlayerSeasonPassData.h"
#include "parts/core/contracts/PlayerContracts.h"

namespace Zemlo {

class Guilds;

// The player who is logged in. The counters that views animate remember their last value.
class Player : public IPlayer {
 public:
  PrimitiveBuffered<std::int64_t> XpForCurrentLevel;  // where the level begins
  Primitive<std::int64_t> XpForNextLevel;
  Primitive<std::int64_t> XpSaveTimestamp;  // until then nobody can take experience away
  Primitive<std::string> InfoMessage;
  std::shared_ptr<PlayerSeasonPassData> SeasonPassData;
  Primitive<std::int32_t> Platform;  // a bit for each account that is linked
  Primitive<std::int64_t> EnergyLastRenewTimestamp;
  Primitive<std::int64_t> PredictedKickTimestamp;  // when his guild will remove him for not playing
  Primitive<std::int64_t> DailyReloadTimestamp;    // when the next day begins
  Primitive<std::int64_t> AvatarTimestamp;         // the version of his picture
  Primitive<std::string> CountryCode;
  Primitive<float> CashLimitForTest;
  std::shared_ptr<Array<std::int64_t>> OpenedChestsForFree;
  Primitive<std::int32_t> EnergySkirmishCanBeClaimed;
  Primitive<std::int32_t> BossEventEnergySkirmishCanBeClaimed;
  Primitive<std::int32_t> EnergyTournamentSkirmishCanBeClaimed;
  Primitive<std::int64_t> KickedFromGuild;
  Primitive<std::int32_t> GuildKickReason;
  Primitive<bool> DailyRewardTaken;
  Primitive<std::uint8_t> LastClaimedDailyRewardDay;
  Primitive<std::uint64_t> FacebookRewardsTaken;
  Primitive<bool> GameWasRated;
  Primitive<bool> CanUseBugReporterProd;
  Primitive<std::uint32_t> NotificationsGroups;
  Primitive<bool> IsTutorialUser;
  Primitive<bool> NewbieAchievementsCompleted;
  Primitive<std::int32_t> ShieldsBroken;
  Primitive<std::string> StoreToken;  // for the shop on the web
  Primitive<std::int64_t> YurtId;     // his account with the maker; 0: none

  std::int64_t GetId() const { return Id.Value(); }
  std::int64_t GetYurtId() const { return YurtId.Value(); }
  PlayerGender Gender() const { return PlayerGender::Male; }

  // What the last update changed.
  std::int64_t EnergyDiff() const { return Energy.Value() - Energy.Previous(); }
  std::int64_t XpDiff() const { return Xp.Value() - Xp.Previous(); }
  std::int64_t GemsDiff() const { return Gems.Value() - Gems.Previous(); }
  std::int32_t ShieldsDiff() const { return Shields.Value() - Shields.Previous(); }
  std::int32_t LevelDiff() const { return Level.Value() - Level.Previous(); }
  std::int64_t PreviousCurrentLevelXp() const;

  bool IsConnectedToAppleId() const { return IsConnected(0); }
  bool IsConnectedToGooglePlay() const { return IsConnected(1); }
  bool IsConnectedToFacebook() const { return IsConnected(2); }
  bool IsConnectedToYurt() const { return IsConnected(3); }
  std::string PlatformString() const;  // "101"

  bool AmIGuildMaster(const Guilds* guilds) const;
  bool AmIDeputy(const Guilds* guilds) const;

 private:
  bool IsConnected(int account) const { return Platform.Value() >> account & 1; }
};

// The answer to linking an account to the player.
struct SetPlatformId : Primitive<std::string, SetPlatformId>, IEventData {
  bool NeedConfirm() const { return Value() == "need-confirm"; }
};

}  // namespace Zemlo
