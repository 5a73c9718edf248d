#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string>

#include "engine/base/Promise.h"
#include "framework/core/ICustomService.h"

namespace Halvik {

struct AndroidNotificationChannel {
  std::string Id;
  std::string Name;
  std::int32_t Importance = 0;
  std::string Description;
  bool CanShowBadge = false;
};

struct AndroidNotification {
  std::string Title;
  std::string Text;
  std::string SmallIcon;
  std::string LargeIcon;
  std::chrono::system_clock::time_point FireTime;
  std::int32_t Number = 0;
  bool ShouldAutoCancel = false;
};

// The platform's package for local notifications. Main thread only.
class IAndroidNotifications : public ICustomService {
 public:
  virtual void RegisterChannel(const AndroidNotificationChannel& channel) = 0;
  virtual bool IsAllowedToPost() const = 0;
  // Asks the player if necessary. Resolves when the request is no longer pending.
  virtual Promise<> RequestPermission() = 0;

  virtual void Send(const AndroidNotification& notification, const std::string& channelId) = 0;
  virtual void CancelAllScheduled() = 0;
  virtual void CancelAllDisplayed() = 0;
  virtual std::optional<AndroidNotification> LaunchNotification() const = 0;
};

}  // namespace Halvik
