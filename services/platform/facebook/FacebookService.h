#pragma once

#include "engine/base/Ref.h"
#include "framework/core/ILogger.h"
#include "services/platform/IFacebook.h"
#include "services/platform/facebook/IFacebookSdk.h"

namespace Halvik {

class IAppTracking;

// Reads the identifiers from the SDK on every call.
class FacebookLogin : public IFacebookLogin {
 public:
  explicit FacebookLogin(const IFacebookSdk& sdk) : _sdk(sdk) {}

  std::string UserId() const override;
  std::string AccessToken() const override;
  std::string AuthorizationToken() const override;

 private:
  const IFacebookSdk& _sdk;
};

// On iOS, a player who has not allowed tracking gets the limited login, which has no access to the Graph API.
class FacebookService : public IFacebook, public Tracked {
 public:
  // `appTracking` may be null. It and `sdk` must outlive the service.
  FacebookService(ILogger& logger, IFacebookSdk& sdk, const IAppTracking* appTracking);

  const IFacebookLogin& LoginInfo() override { return _login; }
  bool IsInitialized() const { return _sdk.IsInitialized(); }
  bool IsLoggedIn() const override { return IsInitialized() && _sdk.IsLoggedIn(); }

  void Initialize() override;
  void LoginWithFriends(OnLoginFinished onFinished) override;
  void Login(const std::vector<std::string>& permissions, OnLoginFinished onFinished) override;
  void LogOut() override;

  void GetFriends(bool forceRefresh, OnFriendsReceived onFinished) override;
  void GetQuery(const std::string& query, std::function<void(bool hasReply)> onFinished) override;
  void GetProfilePicture(std::function<void(std::shared_ptr<Texture> picture)> onPicture,
                         ProfilePictureType type) override;
  void ShareLink(const std::string& url) override;
  void SetAdvertiserTrackingEnabled(bool enabled) override;

 private:
  using FriendIds = std::vector<std::string>;
  struct CachedFriends {
    std::string UserId;
    FriendIds Ids;
    double RequestedAt = 0;  // seconds since start-up
  };

  bool IsTrackingAuthorized() const;
  bool RequireLogin() const;
  void ApplyAdvertiserTracking();
  void LogResult(const std::optional<FacebookSdkResult>& result) const;
  // Resolves with an empty result if the query could not be made or failed.
  Promise<FacebookSdkResult> Query(const std::string& query);
  void RequestFriends(double now, OnFriendsReceived onFinished);
  Promise<std::shared_ptr<Texture>> DownloadProfilePicture();

  const std::shared_ptr<ILogger> _logger;
  IFacebookSdk& _sdk;
  const IAppTracking* const _appTracking;
  const FacebookLogin _login{_sdk};
  std::optional<CachedFriends> _friends;
  std::optional<bool> _advertiserTrackingEnabled;
};

struct FacebookFactory {
  // Registers the IFacebook service, unless the platform has no Facebook package.
  static void Create();
};

}  // namespace Halvik
