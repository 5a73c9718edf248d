#pragma once

#include <optional>
#include <string>

#include "engine/base/Promise.h"
#include "services/notifications/NotificationData.h"

namespace Halvik {

// The device's side of notifications.
class INotificationManager {
 public:
  virtual ~INotificationManager() = default;

  virtual std::optional<bool> NotificationsEnabled() const = 0;
  // Resolves when the permission question is over, whatever the answer.
  virtual Promise<> AskForToken() = 0;
  virtual std::string DeviceNotificationToken() const = 0;  // empty until it is known

  virtual void SetAppBadgeIcon(std::int32_t badgeNumber) = 0;
  virtual void SendNotification(const NotificationData& data) = 0;
  virtual void CancelAll() = 0;  // those not shown yet
  virtual void CancelAllDeliveredNotifications() = 0;

  virtual std::string AppStartedNotificationTitle() const = 0;
  virtual std::string AppStartedNotificationMessage() const = 0;
};

}  // namespace Halvik
