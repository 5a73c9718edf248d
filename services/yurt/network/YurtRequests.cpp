/*
 * Fills the login message with the token and, if the services are running, the player's locale and
 * the game version.
 */
#include "services/yurt/network/YurtRequests.h"

#include "framework/core/ServiceLocator.h"

namespace Halvik {

LoginByYurtIdMessage::LoginByYurtIdMessage(const std::string& yurtToken) : UnLoggedMessage("loginbyyurtid") {
  // An empty token is passed as no value, not as an empty string.
  Add("yurt_token", yurtToken.empty() ? std::nullopt : std::optional(yurtToken));
  if (!Services::Initialized()) return;
  const ServiceLocator& core = *Services::Core();
  AddIfNotEmpty("country_code", core.DeviceInfo->Locale()->CountryCode());
  AddIfNotEmpty("lang", core.DeviceInfo->Locale()->LanguageCode());
  Add("version", core.GameVersion);
}

}  // namespace Halvik
