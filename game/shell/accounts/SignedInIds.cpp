#include "game/shell/accounts/SignedInIds.h"

#include "framework/core/FindService.h"
#include "framework/core/InputBlock.h"
#include "framework/core/device/DeviceInfo.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/SocialActions.h"
#include "game/flow/start/GameActions.h"
#include "services/platform/IFacebook.h"
#include "services/platform/ISocialLoginManager.h"

namespace Zemlo {

Messages::PlatformIds FacebookIds(const IFacebookLogin& login) {
  return {.FacebookId = login.UserId(),
          .FacebookToken = login.AccessToken(),
          .FacebookAuthorizationToken = login.AuthorizationToken()};
}

Messages::PlatformIds MobilePlatformIds(const std::string& userId) {
  Messages::PlatformIds ids;
  if (DeviceInfo::Platform() == Platform::IOS) ids.AppleId = userId;
  if (DeviceInfo::Platform() == Platform::Android) ids.GooglePlayId = userId;
  return ids;
}

Messages::PlatformIds SignedInFacebookIds() {
  auto* facebook = FindService<IFacebook>();
  return facebook == nullptr ? Messages::PlatformIds() : FacebookIds(facebook->LoginInfo());
}

Messages::PlatformIds SignedInMobilePlatformIds() {
  const auto* social = FindService<ISocialLoginManager>();
  return MobilePlatformIds(social != nullptr && social->IsAuthorized() ? social->AuthorizedUserId() : "");
}

void SignOut(bool ofFacebook, bool ofMobilePlatform) {
  if (auto* facebook = FindService<IFacebook>(); facebook != nullptr && ofFacebook) facebook->LogOut();
  if (auto* social = FindService<ISocialLoginManager>(); social != nullptr && ofMobilePlatform) social->LogOut();
}

// The restart is not tied to any view: once the token has changed, the old hero's data must go. Input is blocked until
// then, so that it does not interrupt anything.
void SwitchToLinkedHero(const Messages::PlatformIds& ids) {
  if (const auto* gameplay = FindService<Gameplay>()) {
    const auto block = std::make_shared<InputBlock>();
    gameplay->SocialActions->LoginByPlatformId(ids, [block, ids](bool isSuccess) {
      // After a success, only the account that was used for the login stays signed in. After a failure, only the other.
      const bool hasFacebook = !ids.FacebookId.empty();
      const bool hasMobilePlatform = !ids.AppleId.empty() || !ids.GooglePlayId.empty();
      SignOut(hasFacebook != isSuccess, hasMobilePlatform != isSuccess);
      RestartGame();
    });
  }
}

void RestartGame() {
  if (const auto* gameplay = FindService<Gameplay>()) gameplay->GameActions->Restart();
}

}  // namespace Zemlo
