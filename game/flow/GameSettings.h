#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "framework/core/ICustomService.h"

namespace Zemlo {

// HTTP transfer settings for one kind of file.
struct RestClientConfig {
  std::vector<std::int32_t> NeglectStatusCodes = {408, 504, 502};  // errors that are not logged as warnings
  std::int32_t TimeoutSeconds = 10;
  std::int32_t Retries = 3;
  std::int32_t RetrySecondsDelay = 1;
};

// Build-time settings, loaded and registered at startup.
class GameSettings : public ICustomService {
 public:
  std::int32_t ShowNetworkErrorDelaySec = 3;  // shorter connection losses are not shown
  RestClientConfig AvatarsDownload;
  RestClientConfig AvatarsUpload = {.Retries = 1};
  std::string AvatarsUploadUserName;  // set only in the settings of a released build
  std::string AvatarsUploadPassword;
  RestClientConfig MessagesAssetsDownload;
  std::int32_t OnlineLastTimestampDelaySec = 60;  // players seen this recently count as online
  std::string AndroidStoreURL;
  std::string IOSStoreURL;
};

}  // namespace Zemlo
