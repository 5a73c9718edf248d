#pragma once

#include <memory>
#include <vector>

#include "framework/core/IMainThreadTicker.h"
#include "framework/core/files/LocalDataSetting.h"
#include "services/notifications/NotificationData.h"
#include "services/notifications/device/IAndroidNotifications.h"

namespace Halvik {

class ServiceLocator;

// The phone's notification centre. The schedule is kept on disk, and a notification is shown as a log line when it is
// due, or at the next start if the app was closed. Permission is granted without a dialog. See the console commands
// "device.*".
class LocalNotifications : public IAndroidNotifications, public IMainThreadTicker {
 public:
  explicit LocalNotifications(ServiceLocator& services);

  void RegisterChannel(const AndroidNotificationChannel& channel) override { _channelId = channel.Id; }
  bool IsAllowedToPost() const override { return _isAllowed.Get(); }
  Promise<> RequestPermission() override;
  void Send(const AndroidNotification& notification, const std::string& channelId) override;
  void CancelAllScheduled() override;
  void CancelAllDisplayed() override { _displayed.clear(); }
  std::optional<AndroidNotification> LaunchNotification() const override { return _launchNotification; }

  void Tick() override;

  void SetAllowed(bool isAllowed) { _isAllowed.Set(isAllowed); }
  std::string Describe();
  // Makes the next start a launch from the latest displayed notification. Returns false if none is displayed.
  bool TapDisplayed();

 private:
  using Notifications = std::vector<NotificationData>;

  ServiceLocator& _services;
  const std::shared_ptr<ILogger> _logger = LoggerFor("LOCAL_NOTIFICATIONS");
  const std::shared_ptr<ILocalDataStorage> _storage;
  LocalDataSetting<Notifications> _scheduled{_storage, "scheduled"};
  LocalDataSetting<std::optional<NotificationData>> _tapped{_storage, "tapped"};
  mutable LocalDataSetting<bool> _isAllowed{_storage, "allowed", true};
  Notifications _displayed;
  std::optional<AndroidNotification> _launchNotification;
  std::string _channelId;
};

}  // namespace Halvik
