/*
 * Registers the fields of both settings types with the engine's type system under text names. A
 * field added to the header needs its own Member line here to be known by name.
 */
#include "game/flow/GameSettings.h"

#include "engine/base/Type.h"

namespace Zemlo {

TYPE(RestClientConfig, void) {
  Member("NeglectStatusCodes", &RestClientConfig::NeglectStatusCodes);
  Member("TimeoutSeconds", &RestClientConfig::TimeoutSeconds);
  Member("Retries", &RestClientConfig::Retries);
  Member("RetrySecondsDelay", &RestClientConfig::RetrySecondsDelay);
}

// The three RestClientConfig members are nested values, whose own fields are named by the
// registration above.
TYPE(GameSettings, void) {
  Member("ShowNetworkErrorDelaySec", &GameSettings::ShowNetworkErrorDelaySec);
  Member("AvatarsDownload", &GameSettings::AvatarsDownload);
  Member("AvatarsUpload", &GameSettings::AvatarsUpload);
  Member("AvatarsUploadUserName", &GameSettings::AvatarsUploadUserName);
  Member("AvatarsUploadPassword", &GameSettings::AvatarsUploadPassword);
  Member("MessagesAssetsDownload", &GameSettings::MessagesAssetsDownload);
  Member("OnlineLastTimestampDelaySec", &GameSettings::OnlineLastTimestampDelaySec);
  Member("AndroidStoreURL", &GameSettings::AndroidStoreURL);
  Member("IOSStoreURL", &GameSettings::IOSStoreURL);
}

}  // namespace Zemlo
