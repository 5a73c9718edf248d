#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/files/LocalDataSetting.h"
#include "services/notifications/NotificationData.h"

namespace Halvik {

// The game's stored settings for notifications. Each may be null.
struct NotificationStorage {
  template <class T>
  using Setting = std::shared_ptr<LocalDataSetting<T>>;

  Setting<bool> AskedForNotifications;
  Setting<std::vector<NotificationData>> ScheduledNotifications;
  Setting<bool> UseLocalNotifications;
  Setting<std::map<std::string, bool>> EnabledNotificationTypes;  // the player's choices, which override the defaults
};

}  // namespace Halvik
