#pragma once

#include <functional>
#include <string>

#include "framework/core/ICustomService.h"

namespace Halvik {

enum class SignInStatus {
  Success,
  UiSignInRequired,
  DeveloperError,
  NetworkError,
  InternalError,
  Canceled,
  AlreadyInProgress,
  Failed,
  NotAuthenticated,
};

// The phone's sign-in to its game services. Main thread only.
class IPlayGames : public ICustomService {
 public:
  virtual void Initialize(bool isDebugLogEnabled) = 0;
  // May prompt the player every time.
  virtual void Authenticate(std::function<void(SignInStatus status)> onResult) = 0;

  virtual bool IsAuthenticated() const = 0;
  virtual std::string UserId() const = 0;
  virtual std::string UserDisplayName() const = 0;
};

}  // namespace Halvik
