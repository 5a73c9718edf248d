#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "framework/core/ICustomService.h"

namespace Zemlo {

// How one kind of file is fetched or sent over HTTP.
struct RestClientConfig {
  std::vector<std::int32_t> NeglectStatusCodes = {408, 504, 502};  // errors that are nothing to warn about
  std::int32_t TimeoutSeconds = 10;
  std::int32_t Retries = 3;
  std::int32_t RetrySecondsDelay = 1;
};

// What is decided when the game is built. The start of the game loads and registers it.
class GameSettings : public ICustomService {
 public:
  std::int32_t ShowNetworkErrorDelaySec = 3;  // a short loss of the connection is not shown
  RestClientConfig AvatarsDownload;
  RestClientConfig AvatarsUpload;
  RestClientConfig MessagesAssetsDownload;
  std::int32_t OnlineLastTimestampDelaySec = 60;  // who was seen within so long counts as online
  std::string AndroidStoreURL;
  std::string IOSStoreURL;
};

}  // namespace Zemlo
