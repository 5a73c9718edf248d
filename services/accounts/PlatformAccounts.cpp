/*
 * Maps the server's platform_accounts data to the linked hero ids and joining tokens. The mobile
 * platform getters choose between the Google and Apple members by the device the game runs on.
 */
#include "services/accounts/PlatformAccounts.h"

#include "framework/core/device/DeviceInfo.h"
#include "framework/data/RootMembers.h"
#include "framework/data/SecretText.h"

namespace Parts {

TYPE(PlatformAccounts, Bridge) {
  Member("apple", &PlatformAccounts::Apple);
  Member("facebook", &PlatformAccounts::Facebook);
  Member("yurt", &PlatformAccounts::Yurt);
  Member("google", &PlatformAccounts::Google);
  Member("apple_game_token", &PlatformAccounts::AppleYurtGameToken).Read<SecretText>();
  Member("facebook_game_token", &PlatformAccounts::FacebookYurtGameToken).Read<SecretText>();
  Member("yurt_game_token", &PlatformAccounts::YurtGameToken).Read<SecretText>();
  Member("google_game_token", &PlatformAccounts::GoogleYurtGameToken).Read<SecretText>();
}

static const Data::RootMember<PlatformAccounts> platformAccountsMember("platform_accounts");

// A sent 0 is passed on, so callers can tell an account without a hero from a missing answer.
std::optional<std::int64_t> PlatformAccounts::MobilePlatfromId() const {
  if (DeviceInfo::Platform() == Platform::Android && Google.IsSent()) return Google.Value();
  if (DeviceInfo::Platform() == Platform::IOS && Apple.IsSent()) return Apple.Value();
  return std::nullopt;
}

// LinkAndLogin takes an empty result to mean that there is no token to join with.
std::string PlatformAccounts::MobilePlatfromYurtGameToken() const {
  if (DeviceInfo::Platform() == Platform::Android) return GoogleYurtGameToken.Value();
  if (DeviceInfo::Platform() == Platform::IOS) return AppleYurtGameToken.Value();
  return {};
}

void PlatformAccounts::Clear() {
  // Values and AnsweredFor must go together. If AnsweredFor survived, LookUp would resolve at once
  // for the same user and leave the members empty.
  Bridge::Clear();
  AnsweredFor = {};
}

}  // namespace Parts
