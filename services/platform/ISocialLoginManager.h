#pragma once

#include <functional>
#include <string>

#include "framework/core/ICustomService.h"

namespace Halvik {

// The player's account on the phone's platform.
class ISocialLoginManager : public ICustomService {
 public:
  virtual bool IsAuthorized() const = 0;
  virtual std::string AuthorizedUserId() const = 0;
  virtual void Login(std::function<void(bool isSuccess)> onFinished) = 0;
  // True if the player cancelled the last sign-in, which is no failure to report.
  virtual bool WasCancelled() const { return false; }
  virtual void LogOut() {}  // the next player signs in anew
};

}  // namespace Halvik
