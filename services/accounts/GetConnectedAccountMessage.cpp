/*
 * Builds the lookup request, with one factory for each kind of account. A missing id is not an
 * error here: the message is still returned, just without that field.
 */
#include "services/accounts/GetConnectedAccountMessage.h"

#include "framework/core/device/DeviceInfo.h"

namespace Parts {

GetConnectedAccountMessage GetConnectedAccountMessage::GetByYurtId(std::int64_t id) {
  GetConnectedAccountMessage message;
  // Valid ids are positive, and callers pass 0 when they have none.
  if (id > 0) message.AddDigits("yurt_id", id);
  return message;
}

GetConnectedAccountMessage GetConnectedAccountMessage::GetByFacebook(const IFacebookLogin& login) {
  GetConnectedAccountMessage message;
  // Without a user id the tokens are left out as well.
  if (login.UserId().empty()) return message;
  message.Add("facebook_id", login.UserId());
  // The server gives a joining token only to the account's owner.
  message.AddIfNotEmpty("fb_tkn", login.AccessToken());
  message.AddIfNotEmpty("fb_tkn_auth", login.AuthorizationToken());
  return message;
}

GetConnectedAccountMessage GetConnectedAccountMessage::GetByGooglePlay(const std::string& id) {
  GetConnectedAccountMessage message;
  message.AddIfNotEmpty("google_id", id);
  return message;
}

GetConnectedAccountMessage GetConnectedAccountMessage::GetByApple(const std::string& id) {
  GetConnectedAccountMessage message;
  message.AddIfNotEmpty("apple_id", id);
  return message;
}

GetConnectedAccountMessage GetConnectedAccountMessage::GetByMobilePlatform(const std::string& id) {
  // The same kind of id goes under a different key on Android and iOS. On other platforms the
  // message carries no id.
  if (DeviceInfo::Platform() == Platform::Android) return GetByGooglePlay(id);
  if (DeviceInfo::Platform() == Platform::IOS) return GetByApple(id);
  return {};
}

}  // namespace Parts
