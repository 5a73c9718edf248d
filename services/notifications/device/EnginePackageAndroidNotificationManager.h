/*
 * Declares the Android settings with their defaults and the notification manager that uses them.
 * Permission and cancel calls are forwarded straight to the package, while the token and the
 * launch notification are kept in the manager and returned from there. The manager is Tracked so
 * that pending token callbacks can tell whether it still exists.
 */
#pragma once

#include <memory>

#include "engine/base/Ref.h"
#include "services/notifications/device/IAndroidNotifications.h"
#include "services/notifications/device/INotificationManager.h"

namespace Halvik {

class FirebaseCore;
class ILogger;

struct NotificationsSettings {
  bool TrackNotificationsEnabledStatus = false;  // if false, notifications are reported as disabled
  // The id is the channel's identity for Android: another id creates a second channel and does not
  // rename the first.
  std::string AndroidChannelId = "default";
  std::string AndroidChannelName = "Default Channel";
  std::int32_t AndroidChannelImportance = 4;  // 0 none, 2 low, 3 default, 4 high
  std::string AndroidChannelDescription = "Generic notifications";
  bool AndroidChannelCanShowBadge = true;
  std::string AndroidSmallIcon;
  std::string AndroidLargeIcon;
};

class EnginePackageAndroidNotificationManager : public INotificationManager, public Tracked {
 public:
  // Without `firebase` there is no push token, but local notifications still work.
  EnginePackageAndroidNotificationManager(IAndroidNotifications& package, FirebaseCore* firebase,
                                          std::shared_ptr<ILogger> logger, NotificationsSettings settings);

  std::optional<bool> NotificationsEnabled() const override;
  // Only the permission is requested here. The token arrives on its own through RequestToken, even
  // after a refusal.
  Promise<> AskForToken() override { return _package.RequestPermission(); }
  std::string DeviceNotificationToken() const override { return _token; }

  void SetAppBadgeIcon(std::int32_t) override {}  // the system counts the notifications itself
  void SendNotification(const NotificationData& data) override;
  void CancelAll() override { _package.CancelAllScheduled(); }
  void CancelAllDeliveredNotifications() override { _package.CancelAllDisplayed(); }

  std::string AppStartedNotificationTitle() const override { return _launchNotification.Title; }
  std::string AppStartedNotificationMessage() const override { return _launchNotification.Text; }

 private:
  void RequestToken();

  // Held by reference, so the package must outlive the manager.
  IAndroidNotifications& _package;
  const std::shared_ptr<ILogger> _logger;
  const NotificationsSettings _settings;
  AndroidNotification _launchNotification;
  std::string _token;
};

}  // namespace Halvik
