/*
 * Fills in the fields of the requests that start the game and log the player in. Each constructor
 * passes its command name to the base class and then adds fields, so a message carries its data as
 * soon as it is built. Most values come from `RequestFacts` or the services. Callers supply what
 * those do not hold: a timestamp, a name, a token or the platform ids.
 */
#include "game/net/StartRequests.h"

#include "framework/core/FindService.h"
#include "framework/core/ServiceLocator.h"
#include "game/net/RequestFacts.h"

namespace Zemlo::Messages {

// Shared by the login and the set-platform-id requests, so both send the same field names for the
// same account.
void PlatformIds::AddTo(NetworkMessage& message) const {
  message.AddIfNotEmpty("facebook_id", FacebookId);
  message.AddIfNotEmpty("fb_tkn", FacebookToken);
  message.AddIfNotEmpty("fb_tkn_auth", FacebookAuthorizationToken);
  message.AddIfNotEmpty("apple_id", AppleId);
  message.AddIfNotEmpty("google_id", GooglePlayId);
}

StartupConfigMessage::StartupConfigMessage() : UnLoggedMessage("getpreconfig") {
  // `Core()` is read only after this check. A message built earlier goes out without a device id.
  if (Services::Initialized()) Add("device_id", Services::Core()->DeviceInfo->DeviceId());
  AddIfNotEmpty("country_code", RequestFacts::CountryCode());
  AddIfSet("first_game_start_ever", RequestFacts::FirstGameStartEver());
}

GetStaticDataMessage::GetStaticDataMessage(std::int64_t currentTimestamp) : UnLoggedMessage("getstaticdata") {
  AddIfNotEmpty("token", RequestFacts::Token());
  Add("lang", RequestFacts::PreferredLanguage());
  Add("ts", currentTimestamp);
}

GetStaticDataAbMessage::GetStaticDataAbMessage() : UnLoggedMessage("getstaticdataab") {
  AddIfNotEmpty("token", RequestFacts::Token());
}

CreatePlayerMessage::CreatePlayerMessage() : UnLoggedMessage("createplayer") {
  IsBlocking = true;
  AddIfNotEmpty("country_code", RequestFacts::CountryCode());
  Add("lang", RequestFacts::PreferredLanguage());
}

CheckNameMessage::CheckNameMessage(const std::string& playerName, const std::optional<std::string>& playerToken)
    : UnLoggedMessage("checkname") {
  Add("name", playerName);
  Add("lang", RequestFacts::PreferredLanguage());
  AddIfGiven("token", playerToken);
}

LoginByPlatformIdMessage::LoginByPlatformIdMessage(const PlatformIds& ids) : UnLoggedMessage("loginbyplatformid") {
  ids.AddTo(*this);
}

PlayerInitMessage::PlayerInitMessage() : LoggedMessage("player/init") {
  Add("utc_offset", RequestFacts::UtcOffsetMinutes());
  AddIfNotEmpty("country_code", RequestFacts::CountryCode());
  Add("player_lang", RequestFacts::PreferredLanguage());
  // The fields above need no services and are sent in any case. Everything below reads from them,
  // so keep new service-free fields above this line.
  if (!Services::Initialized()) return;
  const DeviceInfo& device = *Services::Core()->DeviceInfo;
  Add("device_id", device.DeviceId());
  Add("device_model", device.Model());
  Add("device_ram", DeviceInfo::PhysicalMemoryMB());
  // The registered facts supply both the name and the value of this field. With none registered,
  // the request has no currency field.
  if (auto* facts = FindService<IRequestFacts>()) {
    AddIfNotEmpty(facts->CurrencyParamName(), facts->CurrencyCode());
  }
}

PlayerSetPlatformIdMessage::PlayerSetPlatformIdMessage(const PlatformIds& ids, bool confirm)
    : LoggedMessage("player/setplatformid") {
  ids.AddTo(*this);
  AddIfSet("confirm", confirm);
}

}  // namespace Zemlo::Messages
