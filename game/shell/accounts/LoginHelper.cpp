/*
 * Each sign-in first tries the account that is already signed in and asks the platform only if
 * there is none. The platform's answer then goes through the same Use method, so both paths end in
 * the same callback. An attempt that yields no user ends in Abort, which lets the panel restore
 * itself. The loading switch goes on for the request, off at the response and on again when a user
 * is handed over.
 */
#include "game/shell/accounts/LoginHelper.h"

#include "framework/core/FindService.h"
#include "framework/net/NetworkEvents.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/text/ILocalization.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/Root.h"
#include "game/model/player/Player.h"
#include "game/shell/contracts/services/IUserAvatars.h"
#include "services/platform/ISocialLoginManager.h"

namespace Zemlo {

LoginHelper::LoginHelper(Ref<MultiSwitch> loading, OnFacebookLoggedIn onFacebookLoggedIn,
                         OnSocialLoggedIn onSocialLoggedIn, std::function<void()> onAborted)
    : _loading(std::move(loading)),
      _onFacebookLoggedIn(std::move(onFacebookLoggedIn)),
      _onSocialLoggedIn(std::move(onSocialLoggedIn)),
      _onAborted(std::move(onAborted)) {}

void LoginHelper::FacebookLogin() {
  if (UseFacebook()) return;
  auto* facebook = FindService<IFacebook>();
  if (facebook == nullptr) {
    Abort();
    return;
  }
  SetStateSafe(_loading, true);
  facebook->LoginWithFriends(
      WhileAlive(this, [this](const FacebookResponse& response) { OnFacebookResponse(response); }));
}

void LoginHelper::OnFacebookResponse(const FacebookResponse& response) {
  // Switch off before UseFacebook, which switches it on again for the panel's own work. In the
  // reverse order a success would end with the switch off.
  SetStateSafe(_loading, false);
  // A successful response still counts as a failure if the login has no user id, because
  // UseFacebook then returns false.
  if (response.IsSuccessfulResult() && UseFacebook()) return;
  // A player who cancels gets no error, but the panel is still told through Abort.
  if (!response.IsCancelled()) {
    if (auto* texts = FindService<ILocalization>()) {
      Services::Core()->EventsHub->Rise(
          std::make_shared<ErrorEventData>(texts->Translate("I_CANNOT_CONNECT_WITH_FACEBOOK")));
    }
    Services::Log()->Warning("cannot connect with Facebook");
  }
  Abort();
}

bool LoginHelper::UseFacebook() {
  auto* facebook = FindService<IFacebook>();
  if (facebook == nullptr || !facebook->IsLoggedIn()) return false;
  const IFacebookLogin& login = facebook->LoginInfo();
  Services::Log()->Info("FB logged in, user id: " + login.UserId());
  if (login.UserId().empty()) return false;
  if (_onFacebookLoggedIn) {
    SetStateSafe(_loading, true);
    _onFacebookLoggedIn(login);
  } else {
    Services::Log()->Warning("cannot use facebook platform, delegate is null");
  }
  // True also without a callback: a user exists, so the caller must neither start a second sign-in
  // nor abort.
  return true;
}

void LoginHelper::MobilePlatformLogin() {
  if (UseMobilePlatform()) return;
  auto* social = FindService<ISocialLoginManager>();
  if (social == nullptr) {
    Abort();
    return;
  }
  SetStateSafe(_loading, true);
  social->Login(WhileAlive(this, [this](bool isSuccess) { OnMobilePlatformResponse(isSuccess); }));
}

void LoginHelper::OnMobilePlatformResponse(bool isSuccess) {
  SetStateSafe(_loading, false);
  if (isSuccess && UseMobilePlatform()) return;
  const auto* social = FindService<ISocialLoginManager>();
  // Without the service a cancellation cannot be recognised, so the error is shown.
  if (social == nullptr || !social->WasCancelled()) {
    Services::Core()->EventsHub->Rise(std::make_shared<ErrorEventData>("cannot connect"));
  }
  Abort();
}

bool LoginHelper::UseMobilePlatform() {
  const auto* social = FindService<ISocialLoginManager>();
  if (social == nullptr || !social->IsAuthorized()) return false;
  if (_onSocialLoggedIn) {
    SetStateSafe(_loading, true);
    _onSocialLoggedIn(social->AuthorizedUserId());
  } else {
    Services::Log()->Warning("cannot use mobile platform, delegate is null");
  }
  return true;
}

void LoginHelper::Abort() {
  if (_onAborted) _onAborted();
}

void LoginHelper::UploadAvatarOnFirstConnect() {
  const auto* facebook = FindService<IFacebook>();
  const auto& isFirstConnect = GameServices::LocalData()->IsFirstFacebookConnect;
  if (facebook == nullptr || !facebook->IsLoggedIn() || !isFirstConnect->Get()) return;
  UploadFirstFacebookAvatar();
  // Cleared even if the player had a picture and nothing was uploaded, so later calls return
  // early.
  isFirstConnect->Set(false);
}

void LoginHelper::UploadFirstFacebookAvatar() {
  const Root& root = Live();
  // A timestamp of 0 means no picture. Without a player this is false too, so the upload goes
  // ahead.
  const bool hasPicture = root.Player && root.Player->AvatarTimestamp.Value() != 0;
  if (auto* avatars = FindService<IUserAvatars>(); avatars != nullptr && !hasPicture) avatars->UploadFacebookAvatar();
}

}  // namespace Zemlo
