#pragma once

#include <string>

#include "framework/core/ICustomService.h"

namespace Halvik {

// Obtains the device's push token and passes it to the game server.
class INotificationTokenHandler : public ICustomService {
 public:
  // Asks the player for permission to show notifications.
  virtual void AskForToken() = 0;
  virtual std::string GetDeviceNotificationToken() const = 0;
  virtual void ResendNotificationToken() = 0;
  // Asks again, but only if the player has been asked before.
  virtual void RenewToken() = 0;
};

}  // namespace Halvik
