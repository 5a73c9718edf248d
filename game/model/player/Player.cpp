/*
 * Binds the logged-in player's members to their wire keys and works out answers that need more
 * than a single value. The two guild role checks find the player's guild by GuildId in the Guilds
 * they are given, then compare the ids of its master or deputies with the player's own. They
 * answer false while the guild or its member list is absent.
 */
#include "game/model/player/Player.h"

#include "framework/data/SecretText.h"
#include "game/model/guilds/Guilds.h"

namespace Zemlo {

TYPE(Player, Bridge) {
  Member("guild", &Player::GuildId);
  Member("id", &Player::Id);
  Member("name", &Player::Name);
  Member("en", &Player::Energy);
  Member("sh", &Player::Shields);
  Member("xp", &Player::Xp);
  Member("xp0", &Player::XpForCurrentLevel);
  Member("xp1", &Player::XpForNextLevel);
  Member("xpsafe", &Player::XpSaveTimestamp);
  Member("lvl", &Player::Level);
  Member("gems", &Player::Gems);
  Member("inf", &Player::InfoMessage);
  Member("spass", &Player::SeasonPassData);
  Member("platform", &Player::Platform);
  Member("en_ts", &Player::EnergyLastRenewTimestamp);
  Member("kick_h", &Player::PredictedKickTimestamp);
  Member("nj_ts", &Player::DailyReloadTimestamp);
  Member("av", &Player::AvatarTimestamp);
  Member("cc", &Player::CountryCode);
  Member("plim", &Player::CashLimitForTest);
  Member("fch", &Player::OpenedChestsForFree);
  Member("en_skir", &Player::EnergySkirmishCanBeClaimed);
  Member("kicked_from_guild", &Player::KickedFromGuild);
  Member("dailyreward_tkn", &Player::DailyRewardTaken);
  Member("last_claimed_rew_day", &Player::LastClaimedDailyRewardDay);
  Member("fbreward_tkn", &Player::FacebookRewardsTaken);
  Member("rate_tkn", &Player::GameWasRated);
  Member("en_be", &Player::BossEventEnergySkirmishCanBeClaimed);
  Member("en_tour", &Player::EnergyTournamentSkirmishCanBeClaimed);
  Member("bre", &Player::CanUseBugReporterProd);
  Member("nopt", &Player::NotificationsGroups);
  Member("is_tut", &Player::IsTutorialUser);
  Member("kick_reason", &Player::GuildKickReason);
  Member("newb_q", &Player::NewbieAchievementsCompleted);
  Member("sb", &Player::ShieldsBroken);
  // SecretText reads the token as it is but writes "***", so a Player that was written out cannot
  // be read back with a usable token.
  Member("s_tkn", &Player::StoreToken).Read<SecretText>();
  Member("yurtid", &Player::YurtId);
  Member("softc", &Player::SoftCurrency);
}

// Subtracts the previous level start from the current one, which gives the XP span between them: a
// start that moved from 100 to 250 gives 150. A previous start of 0 gives 0, not the whole current
// value.
std::int64_t Player::PreviousCurrentLevelXp() const {
  const std::int64_t previous = XpForCurrentLevel.Previous();
  return previous == 0 ? 0 : XpForCurrentLevel.Value() - previous;
}

std::string Player::PlatformString() const {
  std::string digits;
  // The cast to unsigned makes the shift bring in zeros, so the loop ends even if the top bit is
  // set. Each digit goes in front of the earlier ones: 5 builds "1", "01", "101".
  for (auto bits = static_cast<std::uint32_t>(Platform.Value()); bits != 0; bits >>= 1) {
    digits.insert(digits.begin(), bits & 1 ? '1' : '0');
  }
  // A platform value of 0 skips the loop, so its single digit is supplied here.
  return digits.empty() ? "0" : digits;
}

// The chain carries null forward, so null guilds, an unknown guild, absent members or a guild with
// no master all end in false.
bool Player::AmIGuildMaster(const Guilds* guilds) const {
  const auto guild = guilds == nullptr ? nullptr : guilds->GetGuild(GuildId.Value());
  const auto master = guild && guild->Members ? guild->Members->GetGuildMaster() : nullptr;
  return master && master->Id == GetId();
}

bool Player::AmIDeputy(const Guilds* guilds) const {
  const auto guild = guilds == nullptr ? nullptr : guilds->GetGuild(GuildId.Value());
  // Until the id has been sent, GetId() has no real id to compare, so the check stops here.
  if (!guild || !guild->Members || !Id.IsSent()) return false;
  return std::ranges::any_of(guild->Members->GetDeputies(), [&](const auto& member) { return member->Id == GetId(); });
}

}  // namespace Zemlo
