#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "framework/core/ICustomService.h"

namespace Halvik {

// Owns the game's local notifications: reminders that the device shows while the app is closed. There is at most one
// per type. Main thread only.
class INotificationScheduler : public ICustomService {
 public:
  // Whether the player allows notifications; empty if the player has not been asked yet.
  virtual std::optional<bool> NotificationsEnabled() const = 0;
  // The texts of the notification that launched the app; empty after a normal launch.
  virtual std::string AppStartNotificationTitle() const = 0;
  virtual std::string AppStartNotificationMessage() const = 0;

  // Replaces the type's notification. A delay below one second only cancels it.
  virtual void Schedule(const std::string& type, std::int64_t delaySeconds) = 0;
  virtual void CancelScheduledNotification(const std::string& type) = 0;
  // Lets the type's definition compute its time again.
  virtual void Reschedule(const std::string& type) = 0;
  virtual bool HasScheduledNotification(const std::string& type) const = 0;

  // Changes reach the device one second after the last one, or when this is called.
  virtual void ForceScheduleDelayedNotifications() = 0;
  virtual void RescheduleAll() = 0;

  // Goes straight to the device and is not stored.
  virtual void ScheduleTestNotification(const std::string& title, const std::string& message, std::int64_t delaySeconds,
                                        std::int32_t badgeNumber) = 0;
  // Sends an empty push token to the server.
  virtual void DisablePushNotifications(std::function<void(bool isSuccess)> onFinished) = 0;
};

}  // namespace Halvik
