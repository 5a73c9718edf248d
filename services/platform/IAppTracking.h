#pragma once

#include <functional>

#include "framework/core/ICustomService.h"

namespace Halvik {

enum class AuthorizationStatus { NotDetermined = 0, Restricted = 1, Denied = 2, Authorized = 3 };

// The player's answer to the system's question about tracking.
class IAppTracking : public ICustomService {
 public:
  virtual AuthorizationStatus Status() const = 0;
  // Asks the player unless the answer is known. Always calls `onFinish`, once.
  virtual void RequestTracking(std::function<void(AuthorizationStatus status)> onFinish) = 0;
};

}  // namespace Halvik
