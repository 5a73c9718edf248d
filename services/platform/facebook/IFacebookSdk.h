#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Namespaces.h"
#include "engine/base/Promise.h"
#include "framework/core/ICustomService.h"

namespace Engine {
class Texture;
}

namespace Halvik {

struct FacebookSdkResult {
  bool IsCancelled = false;
  std::string Error;
  std::string RawText;  // may contain tokens and personal data
  std::shared_ptr<Texture> Picture;
};

struct FacebookAccessToken {
  std::string UserId;
  std::string Text;
};

// What a limited login reveals about the user.
struct FacebookProfile {
  std::string UserId;
  std::string ImageUrl;
  std::optional<std::vector<std::string>> FriendIds;
};

// The platform's Facebook package. Main thread only.
class IFacebookSdk : public ICustomService {
 public:
  // Always resolves; nullopt if the package produced no result.
  using Reply = Promise<std::optional<FacebookSdkResult>>;

  virtual Promise<> Initialize(std::function<void(bool isGameShown)> onVisibilityChanged) = 0;
  virtual bool IsInitialized() const = 0;
  virtual bool IsLoggedIn() const = 0;

  virtual Reply LogInWithReadPermissions(const std::vector<std::string>& permissions) = 0;
  // A login without tracking. It yields an authentication token and a profile instead of an access token.
  virtual Reply LogInLimited(const std::vector<std::string>& permissions) = 0;
  virtual void LogOut() = 0;

  virtual std::optional<FacebookAccessToken> CurrentAccessToken() const = 0;
  virtual std::string CurrentAuthenticationToken() const = 0;
  virtual std::optional<FacebookProfile> CurrentProfile() const = 0;

  virtual Reply GraphGet(const std::string& query) = 0;
  virtual void ShareLink(const std::string& url) = 0;
  virtual void SetAdvertiserTrackingEnabled(bool enabled) = 0;
};

}  // namespace Halvik
