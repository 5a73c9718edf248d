#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/core/ILogger.h"
#include "framework/core/files/LocalDataSetting.h"
#include "services/accounts/social/ISocialLogin.h"
#include "services/platform/ISocialLoginManager.h"

namespace Halvik {

// Where the last signed-in user is kept. Either setting may be null.
class ISocialLoginStorage {
 public:
  virtual LocalDataSetting<std::string>* SocialLoginUserId() = 0;
  virtual LocalDataSetting<std::string>* SocialLoginUserName() = 0;

 protected:
  ~ISocialLoginStorage() = default;
};

// Signs the player in to the phone's platform account. Main thread only.
class SocialLoginManager : public ISocialLoginManager, public ISocialLoginAuthorizationChanged {
 public:
  // With `ignoreLoggingFlag`, Login starts a new attempt even while one is running.
  SocialLoginManager(ILogger& logger, std::shared_ptr<ISocialLoginStorage> storage, bool ignoreLoggingFlag);

  bool IsAuthorized() const override { return !_authorizedUserId.empty(); }
  std::string AuthorizedUserId() const override { return _authorizedUserId; }
  const std::string& AuthorizedUserName() const { return _authorizedUserName; }
  // A caller that arrives during a sign-in gets that sign-in's result.
  void Login(std::function<void(bool isSuccess)> onFinished) override;
  bool WasCancelled() const override { return _implementation->WasCancelled(); }

  void OnAuthorizationChanged(const std::string& userId, const std::string& userName) override;
  void LogOut() override { OnAuthorizationChanged({}, {}); }

 private:
  const std::shared_ptr<ILogger> _logger;
  const std::unique_ptr<ISocialLogin> _implementation;
  const std::shared_ptr<ISocialLoginStorage> _storage;
  const bool _ignoreLoggingFlag;
  std::string _authorizedUserId;
  std::string _authorizedUserName;
  bool _isLogging = false;
  std::vector<std::function<void(bool)>> _loginFinishedActions;
};

struct SocialLoginInitializer {
  // Creates the manager and registers it as ISocialLoginManager.
  static void Create(std::shared_ptr<ISocialLoginStorage> storage, bool ignoreLoggingFlag);
};

}  // namespace Halvik
