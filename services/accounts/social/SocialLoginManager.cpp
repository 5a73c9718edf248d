/*
 * Keeps the signed-in user in memory and in the storage settings, and answers the callers that
 * wait for a sign-in. Login first has a stored id checked, and starts a full sign-in if there is
 * none or it is refused. Results arrive in OnAuthorizationChanged, as does LogOut, and there the
 * running flag is cleared, the user saved and the waiting callbacks called.
 */
#include "services/accounts/social/SocialLoginManager.h"

#include <utility>

#include "framework/core/ServiceLocator.h"
#include "services/accounts/social/GooglePlaySocialLogin.h"

namespace Halvik {

namespace {

std::string StoredSocialText(LocalDataSetting<std::string>* setting) {
  return setting == nullptr ? "" : setting->Get();
}

}  // namespace

void SocialLoginInitializer::Create(std::shared_ptr<ISocialLoginStorage> storage, bool ignoreLoggingFlag) {
  if (!Services::Initialized()) return;
  Services::Core()->AddService<ISocialLoginManager>(
      std::make_shared<SocialLoginManager>(*Services::Log(), std::move(storage), ignoreLoggingFlag));
}

// _logger must stay declared before _implementation, which is built from it.
SocialLoginManager::SocialLoginManager(ILogger& logger, std::shared_ptr<ISocialLoginStorage> storage,
                                       bool ignoreLoggingFlag)
    : _logger(logger.GetWrapper("SOCIAL_LOGIN")),
      _implementation(std::make_unique<GooglePlaySocialLogin>(*_logger)),
      _storage(std::move(storage)),
      _ignoreLoggingFlag(ignoreLoggingFlag) {
  _implementation->Initialize(*this);
}

void SocialLoginManager::Login(std::function<void(bool)> onFinished) {
  // Queued before the check below, so a caller that is turned away there still gets the running
  // attempt's result.
  if (onFinished) _loginFinishedActions.push_back(std::move(onFinished));
  if (_isLogging && !_ignoreLoggingFlag) {
    _logger->Info("logging in progress, skipping");
    return;
  }
  _isLogging = true;
  _logger->Info("calling login");
  const std::string storedId = StoredSocialText(_storage->SocialLoginUserId());
  if (storedId.empty()) {
    _implementation->Login();
    return;
  }
  _implementation->CheckCredentials(storedId, [this, storedId](bool isAuthorized) {
    if (isAuthorized) {
      OnAuthorizationChanged(storedId, StoredSocialText(_storage->SocialLoginUserName()));
    } else {
      _implementation->Login();
    }
  });
}

void SocialLoginManager::OnAuthorizationChanged(const std::string& userId, const std::string& userName) {
  _isLogging = false;
  _logger->Info("authorization changed to used id: " + userId + " name: " + userName);
  _authorizedUserId = userId;
  _authorizedUserName = userName;
  // An empty id is stored too, so after a failure or LogOut the next Login goes straight to the
  // full sign-in.
  if (auto* setting = _storage->SocialLoginUserId()) setting->Set(userId);
  if (auto* setting = _storage->SocialLoginUserName()) setting->Set(userName);
  const bool isAuthorized = IsAuthorized();
  // The list is emptied before the first callback runs, so a callback that calls Login again adds
  // to a new list, not to the one being walked.
  for (const auto& onFinished : std::exchange(_loginFinishedActions, {})) onFinished(isAuthorized);
}

}  // namespace Halvik
