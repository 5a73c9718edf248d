/*
 * Answers as if notifications were allowed and a token were known, and drops whatever it is told
 * to send or cancel.
 */
#pragma once

#include "framework/core/Services.h"
#include "services/notifications/device/INotificationManager.h"

namespace Halvik {

// Used in the editor and on platforms without notifications.
class MockedNotificationManger : public INotificationManager {
 public:
  MockedNotificationManger() { Services::Log()->Info("mocked notification manager"); }

  std::optional<bool> NotificationsEnabled() const override { return true; }
  Promise<> AskForToken() override { return Promise<>::Resolved(); }
  // Must not be empty if a TokenHandler is to get past its wait, because it does not send without
  // a token.
  std::string DeviceNotificationToken() const override { return "EDITOR"; }
  void SetAppBadgeIcon(std::int32_t) override {}
  void SendNotification(const NotificationData&) override {}
  void CancelAll() override {}
  void CancelAllDeliveredNotifications() override {}
  std::string AppStartedNotificationTitle() const override { return {}; }
  std::string AppStartedNotificationMessage() const override { return {}; }
};

}  // namespace Halvik
