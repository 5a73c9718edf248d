/*
 * Runs a sign-in through IPlayGames and tells one listener the outcome, with an id and name on
 * success and two empty strings otherwise. Initialize has to come before Login, or the result
 * reaches no listener. The callback brings only a status; OnResult reads the user from the service
 * afterwards.
 */
#include "services/accounts/social/GooglePlaySocialLogin.h"

#include <stdexcept>

#include "engine/base/Enum.h"
#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/core/device/DeviceInfo.h"
#include "framework/ui/base/WhileAlive.h"

namespace Halvik {

ENUM(SignInStatus, Success, UiSignInRequired, DeveloperError, NetworkError, InternalError, Canceled, AlreadyInProgress,
     Failed, NotAuthenticated);

namespace {
constexpr std::string_view PlaceholderPlayGamesUserId = "1000";
}

void GooglePlaySocialLogin::Initialize(ISocialLoginAuthorizationChanged& listener) {
  _authorizationChanged = &listener;
  if (auto* games = FindService<IPlayGames>()) games->Initialize(!DeviceInfo::IsProdBuild());
}

void GooglePlaySocialLogin::Login() {
  if (auto* games = FindService<IPlayGames>()) {
    games->Authenticate(WhileAlive(this, [this](SignInStatus status) { OnResult(status); }));
  } else {
    OnResult(SignInStatus::Failed);
  }
}

void GooglePlaySocialLogin::CheckCredentials(const std::string&, std::function<void(bool)> onAuthorized) {
  if (onAuthorized) onAuthorized(false);  // the platform cannot confirm a stored id
}

void GooglePlaySocialLogin::OnResult(SignInStatus status) {
  const std::string name(NameOf(status));
  _logger->Info("sign in result: " + name);
  if (status == SignInStatus::AlreadyInProgress) return;  // the running attempt will report
  const bool isSuccess = status == SignInStatus::Success;
  // Set before the listener is called, so that code run from there already reads the new
  // WasCancelled.
  _wasCancelled = status == SignInStatus::Canceled;
  if (_authorizationChanged != nullptr) {
    _authorizationChanged->OnAuthorizationChanged(isSuccess ? GetUserId() : "", isSuccess ? GetUserName() : "");
  }
  // Comes after the listener's call, so an unknown value such as 9 still ends the attempt as a
  // failure before it is logged.
  if (status < SignInStatus::Success || status > SignInStatus::NotAuthenticated) {
    _logger->Exception(std::make_exception_ptr(std::out_of_range("result: " + name)));
  }
}

std::string GooglePlaySocialLogin::GetUserId() {
  const auto* games = FindService<IPlayGames>();
  // Even after Success, any of these cases gives an empty id, which the listener takes as a failed
  // sign-in.
  if (games == nullptr || !games->IsAuthenticated() || games->UserId() == PlaceholderPlayGamesUserId) return {};
  return games->UserId();
}

std::string GooglePlaySocialLogin::GetUserName() {
  // A non-empty id already shows that the service exists, hence no second null check.
  return GetUserId().empty() ? "" : FindService<IPlayGames>()->UserDisplayName();
}

}  // namespace Halvik
