#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Namespaces.h"
#include "framework/core/ICustomService.h"

namespace Engine {
class Texture;
}

namespace Halvik {

// The identifiers of the current Facebook login. Every call returns the current value, or an empty string.
class IFacebookLogin {
 public:
  virtual ~IFacebookLogin() = default;

  virtual std::string UserId() const = 0;
  virtual std::string AccessToken() const = 0;
  virtual std::string AuthorizationToken() const = 0;  // issued by a limited login
};

// The result of a login.
class FacebookResponse {
 public:
  // For a login that the SDK did not answer.
  explicit FacebookResponse(bool isSuccessful) : _isSuccessful(isSuccessful) {}
  // For a result of the SDK.
  FacebookResponse(bool isCancelled, std::string error)
      : _isSuccessful(!isCancelled && error.empty()), _isCancelled(isCancelled), _error(std::move(error)) {}

  bool IsSuccessfulResult() const { return _isSuccessful; }
  bool IsCancelled() const { return _isCancelled; }
  const std::string& ErrorMessage() const { return _error; }

 private:
  bool _isSuccessful;
  bool _isCancelled = false;
  std::string _error;
};

enum class ProfilePictureType { Small, Normal, Album, Large, Square };

// `friendIds` is nullopt if the friends could not be read.
using OnFriendsReceived = std::function<void(bool changed, const std::optional<std::vector<std::string>>& friendIds)>;

// The app's gateway to Facebook. Main thread only. Every callback is called exactly once.
class IFacebook : public ICustomService {
 public:
  using OnLoginFinished = std::function<void(const FacebookResponse& response)>;

  virtual const IFacebookLogin& LoginInfo() = 0;
  virtual bool IsLoggedIn() const = 0;

  virtual void Initialize() = 0;
  virtual void LoginWithFriends(OnLoginFinished onFinished) = 0;
  // `permissions` are requested in addition to the public profile and the email address.
  virtual void Login(const std::vector<std::string>& permissions, OnLoginFinished onFinished) = 0;
  virtual void LogOut() = 0;

  // The list is cached for a minute.
  virtual void GetFriends(bool forceRefresh, OnFriendsReceived onFinished) = 0;
  // Sends a Graph API query and reports whether it had a non-empty reply.
  virtual void GetQuery(const std::string& query, std::function<void(bool hasReply)> onFinished) = 0;
  // The picture is null on failure.
  virtual void GetProfilePicture(std::function<void(std::shared_ptr<Texture> picture)> onPicture,
                                 ProfilePictureType type) = 0;
  virtual void ShareLink(const std::string& url) = 0;
  // May be called before Initialize.
  virtual void SetAdvertiserTrackingEnabled(bool enabled) = 0;
};

}  // namespace Halvik
