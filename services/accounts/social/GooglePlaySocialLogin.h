/*
 * Declares a sign-in that reports its finished attempts to a single listener and remembers whether
 * the last one was cancelled.
 */
#pragma once

#include <memory>

#include "engine/base/Ref.h"
#include "framework/core/ILogger.h"
#include "services/accounts/social/IPlayGames.h"
#include "services/accounts/social/ISocialLogin.h"

namespace Halvik {

// Signs in through the IPlayGames service. Without it every sign-in fails.
class GooglePlaySocialLogin : public ISocialLogin, public Tracked {
 public:
  explicit GooglePlaySocialLogin(ILogger& logger) : _logger(logger.GetWrapper("GOOGLE_PLAY")) {}

  void Initialize(ISocialLoginAuthorizationChanged& listener) override;
  void Login() override;
  bool WasCancelled() const override { return _wasCancelled; }
  void CheckCredentials(const std::string& userId, std::function<void(bool)> onAuthorized) override;

 private:
  void OnResult(SignInStatus status);
  static std::string GetUserId();
  static std::string GetUserName();

  const std::shared_ptr<ILogger> _logger;
  // Not owned. Null until Initialize; a result that comes earlier is logged but reported to
  // nobody.
  ISocialLoginAuthorizationChanged* _authorizationChanged = nullptr;
  // Keeps its value when a result is AlreadyInProgress, since the running attempt has not ended.
  bool _wasCancelled = false;
};

}  // namespace Halvik
