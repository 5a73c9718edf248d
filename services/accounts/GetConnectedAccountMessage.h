#pragma once

#include <cstdint>
#include <string>

#include "framework/net/NetworkMessage.h"
#include "services/platform/IFacebook.h"

namespace Parts {

// Asks which hero is linked to an outside account. The response fills PlatformAccounts.
class GetConnectedAccountMessage : public UnLoggedMessage {
 public:
  static GetConnectedAccountMessage GetByYurtId(std::int64_t id);
  static GetConnectedAccountMessage GetByFacebook(const IFacebookLogin& login);
  static GetConnectedAccountMessage GetByGooglePlay(const std::string& id);
  static GetConnectedAccountMessage GetByApple(const std::string& id);
  static GetConnectedAccountMessage GetByMobilePlatform(const std::string& id);

 private:
  GetConnectedAccountMessage() : UnLoggedMessage("getbyplatformid") {}
};

}  // namespace Parts
