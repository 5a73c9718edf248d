/*
 * Checks and exercises notifications from the console through two separate services: one holds the
 * device's token, the other schedules notifications.
 */
#include "engine/base/Command.h"
#include "framework/core/FindService.h"
#include "game/shell/platform/GameReminders.h"
#include "services/notifications/INotificationScheduler.h"
#include "services/notifications/INotificationTokenHandler.h"

namespace Zemlo {

// Console commands for notifications.
struct NotificationCommands {
  // The token itself is a secret.
  static std::string DescribeToken() {
    // A missing handler and an empty token give the same answer.
    const auto* tokens = FindService<INotificationTokenHandler>();
    return tokens != nullptr && !tokens->GetDeviceNotificationToken().empty() ? "there is a token"
                                                                              : "there is no token";
  }

  static void AskForToken() {
    if (auto* tokens = FindService<INotificationTokenHandler>()) tokens->AskForToken();
  }

  static void ScheduleTest(std::int32_t delaySeconds) {
    // The delay must be stored before the call below, because the scheduler is given only the
    // notification's type. It is stored even without a scheduler and stays until the next test
    // command changes it.
    TestNotification::DelaySeconds = delaySeconds;
    if (auto* scheduler = FindService<INotificationScheduler>()) {
      scheduler->Reschedule(TestNotification::NotificationType);
    }
  }
};

COMMANDS_AS(NotificationCommandList, "notif.") {
  Command("token", &NotificationCommands::DescribeToken, "shows whether the device has a push token");
  Command("ask", &NotificationCommands::AskForToken, "asks the player to allow notifications");
  Command("test", &NotificationCommands::ScheduleTest, "schedules the test notification", {"delaySeconds"});
}

}  // namespace Zemlo
