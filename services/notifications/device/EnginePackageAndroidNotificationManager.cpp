/*
 * Carries out notification work through the Android package and obtains the push token from
 * Firebase. Construction queues the token request for when Firebase is initialized, then registers
 * the channel and reads the notification that launched the app. The two parts are independent:
 * without Firebase the token stays empty, while sending still uses the registered channel and the
 * icons from the settings.
 */
#include "services/notifications/device/EnginePackageAndroidNotificationManager.h"

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "services/platform/firebase/FirebaseCore.h"

namespace Halvik {

TYPE(NotificationsSettings, void) {
  Member("TrackNotificationsEnabledStatus", &NotificationsSettings::TrackNotificationsEnabledStatus);
  Member("AndroidChannelId", &NotificationsSettings::AndroidChannelId);
  Member("AndroidChannelName", &NotificationsSettings::AndroidChannelName);
  Member("AndroidChannelImportance", &NotificationsSettings::AndroidChannelImportance);
  Member("AndroidChannelDescription", &NotificationsSettings::AndroidChannelDescription);
  Member("AndroidChannelCanShowBadge", &NotificationsSettings::AndroidChannelCanShowBadge);
  Member("AndroidSmallIcon", &NotificationsSettings::AndroidSmallIcon);
  Member("AndroidLargeIcon", &NotificationsSettings::AndroidLargeIcon);
}

EnginePackageAndroidNotificationManager::EnginePackageAndroidNotificationManager(IAndroidNotifications& package,
                                                                                 FirebaseCore* firebase,
                                                                                 std::shared_ptr<ILogger> logger,
                                                                                 NotificationsSettings settings)
    : _package(package), _logger(std::move(logger)), _settings(std::move(settings)) {
  if (firebase != nullptr) {
    // The callback may run long after construction, so it holds a Ref and does nothing if the
    // manager is gone.
    firebase->ExecuteWhenInitialized([self = Ref(this)] {
      if (self) self->RequestToken();
    });
  } else {
    _logger->Warning("EnginePackageAndroidNotificationManager initialization exception", {"FirebaseCore is missing"});
  }
  try {
    // SendNotification posts to this same id. Android versions that use channels do not show a
    // notification whose channel has not been created.
    _package.RegisterChannel({.Id = _settings.AndroidChannelId,
                              .Name = _settings.AndroidChannelName,
                              .Importance = _settings.AndroidChannelImportance,
                              .Description = _settings.AndroidChannelDescription,
                              .CanShowBadge = _settings.AndroidChannelCanShowBadge});
    // If the app was not started from a notification, title and text are empty. The same holds if
    // RegisterChannel throws, because this line is then skipped.
    _launchNotification = _package.LaunchNotification().value_or(AndroidNotification());
  } catch (...) {
    _logger->Exception(std::current_exception());
  }
}

void EnginePackageAndroidNotificationManager::RequestToken() {
  auto* sdk = FindService<IFirebaseSdk>();
  // Without the SDK the token stays empty, and TokenHandler keeps waiting for it.
  if (sdk == nullptr) return;
  sdk->RequestMessagingPermission()
      .Catch([] {})  // the token does not depend on the permission
      .Then(this, [sdk] { return sdk->GetMessagingToken(); })
      .Then(this, [this](const std::string& token) {
        _token = token;
        _logger->Info("push token received");
      });
}

std::optional<bool> EnginePackageAndroidNotificationManager::NotificationsEnabled() const {
  // The result always holds a value, and the package is not asked while tracking is off.
  return _settings.TrackNotificationsEnabledStatus && _package.IsAllowedToPost();
}

void EnginePackageAndroidNotificationManager::SendNotification(const NotificationData& data) {
  _package.Send({.Title = data.Title,
                 .Text = data.Message,
                 .SmallIcon = _settings.AndroidSmallIcon,
                 .LargeIcon = _settings.AndroidLargeIcon,
                 .FireTime = data.FireDate,
                 .Number = 1,
                 .ShouldAutoCancel = true},
                _settings.AndroidChannelId);
}

}  // namespace Halvik
