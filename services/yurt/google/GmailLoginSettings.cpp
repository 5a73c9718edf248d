/*
 * Loads the OAuth client ids from a resource and picks one of four by platform and build type.
 * Each call to AuthClientId chooses afresh, and ReversedAuthClientId derives its result from that
 * choice.
 */
#include "services/yurt/google/GmailLoginSettings.h"

#include "engine/app/Resources.h"
#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/core/ILogger.h"
#include "framework/core/device/DeviceInfo.h"
#include "framework/core/util/ReplaceAll.h"

namespace Halvik {

// The names are strings written by hand, so renaming a field does not rename its entry here. A new
// field needs its own line to be registered.
TYPE(GmailLoginSettings, void) {
  Member("_androidAuthClientId", &GmailLoginSettings::_androidAuthClientId);
  Member("_iosAuthClientId", &GmailLoginSettings::_iosAuthClientId);
  Member("_androidAuthClientIdDev", &GmailLoginSettings::_androidAuthClientIdDev);
  Member("_iosAuthClientIdDev", &GmailLoginSettings::_iosAuthClientIdDev);
}

std::shared_ptr<GmailLoginSettings> GmailLoginSettings::Get() {
  return Resources::Load<GmailLoginSettings>("Halvik/GmailLoginSettings");
}

std::string GmailLoginSettings::AuthClientId() const {
  const bool isProd = DeviceInfo::IsProdBuild();
  switch (DeviceInfo::Platform()) {
    case Platform::Android:
      return isProd ? _androidAuthClientId : _androidAuthClientIdDev;
    case Platform::IOS:
      return isProd ? _iosAuthClientId : _iosAuthClientIdDev;
    default:
      LoggerFor("GMAIL")->Warning(
          Format("Missing Gmail login auth client id for platform ${0}", NameOf(DeviceInfo::Platform())));
      return {};
  }
}

std::string GmailLoginSettings::ReversedAuthClientId() const {
  const std::string id = AuthClientId();
  // Moves the domain to the front: "42-abc.apps.googleusercontent.com" becomes
  // "com.googleusercontent.apps.42-abc". An empty id is returned as it is, since otherwise the
  // bare prefix would look like a usable scheme.
  return id.empty() ? id : "com.googleusercontent.apps." + ReplaceAll(id, ".apps.googleusercontent.com", "");
}

// Changes just this object in memory; nothing here writes the asset.
void GmailLoginSettings::SetSettings(std::string androidAuthClientId, std::string iosAuthClientId,
                                     std::string androidAuthClientIdDev, std::string iosAuthClientIdDev) {
  _androidAuthClientId = std::move(androidAuthClientId);
  _iosAuthClientId = std::move(iosAuthClientId);
  _androidAuthClientIdDev = std::move(androidAuthClientIdDev);
  _iosAuthClientIdDev = std::move(iosAuthClientIdDev);
}

}  // namespace Halvik
