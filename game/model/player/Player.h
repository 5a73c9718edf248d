#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/data/Array.h"
#include "game/config/items/ItemType.h"
#include "game/config/season/PlayerSeasonPassData.h"
#include "parts/core/contracts/PlayerContracts.h"
#include "services/yurt/model/IYurtRootData.h"

namespace Zemlo {

class Guilds;

// The logged-in player. Animated counters also keep their previous value.
class Player : public IPlayer, public IYurtPlayer {
 public:
  PrimitiveBuffered<std::int64_t> XpForCurrentLevel;  // XP at the start of the level
  Primitive<std::int64_t> XpForNextLevel;
  Primitive<std::int64_t> XpSaveTimestamp;  // XP cannot be stolen until this time
  Primitive<std::string> InfoMessage;
  std::shared_ptr<PlayerSeasonPassData> SeasonPassData;
  Primitive<std::int32_t> Platform;  // one bit per linked account
  Primitive<std::int64_t> EnergyLastRenewTimestamp;
  Primitive<std::int64_t> PredictedKickTimestamp;  // when the guild will kick the player for inactivity
  Primitive<std::int64_t> DailyReloadTimestamp;    // start of the next day
  Primitive<std::int64_t> AvatarTimestamp;         // avatar version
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
  Primitive<std::string> StoreToken;  // for the web shop
  Primitive<std::int64_t> YurtId;     // publisher account id, or 0

  std::int64_t GetId() const override { return Id.Value(); }
  std::int64_t GetYurtId() const override { return YurtId.Value(); }
  PlayerGender Gender() const { return PlayerGender::Male; }

  // The changes made by the last update.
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
  bool HasAccount() const { return Platform.Value() != 0; }  // false for a guest
  std::string PlatformString() const;                        // e.g. "101"

  bool AmIGuildMaster(const Guilds* guilds) const;
  bool AmIDeputy(const Guilds* guilds) const;

 private:
  bool IsConnected(int account) const { return Platform.Value() >> account & 1; }
};

// The response to linking an account.
struct SetPlatformId : Primitive<std::string, SetPlatformId>, IEventData {
  bool NeedConfirm() const { return Value() == "need-confirm"; }
};

}  // namespace Zemlo
