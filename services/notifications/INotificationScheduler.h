#pragma once

#include <optional>
#include <string>

#include "framework/core/ICustomService.h"

namespace Halvik {

// Owns the game's local notifications: reminders that the device shows while the app is closed.
class INotificationScheduler : public ICustomService {
 public:
  // Whether the player allows notifications; empty if the player has not been asked yet.
  virtual std::optional<bool> NotificationsEnabled() const = 0;
  // The message of the notification that launched the app; empty after a normal launch.
  virtual std::string AppStartNotificationMessage() const = 0;
};

}  // namespace Halvik
