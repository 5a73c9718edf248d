/*
 * Builds the translation tags of a notification type and passes its schedule and cancel requests
 * to the scheduler under the same Type(). Without a scheduler a request is dropped with a warning.
 */
#include "services/notifications/LocalNotification.h"

#include "framework/core/Services.h"
#include "services/notifications/INotificationScheduler.h"

namespace Halvik {

std::string LocalNotification::TitleTag() const {
  return "T_NOTIFICATION_TITLE_" + UpperCaseType();
}

std::string LocalNotification::MessageTag() const {
  return "T_NOTIFICATION_MESSAGE_" + UpperCaseType();
}

std::string LocalNotification::UpperCaseType() const {
  std::string type = Type();
  for (char& letter : type) {
    // Converts ASCII letters only, whatever the locale, and adds no separators: the type
    // "dailyReward2" gives the tag T_NOTIFICATION_TITLE_DAILYREWARD2.
    if (letter >= 'a' && letter <= 'z') letter = static_cast<char>(letter - 'a' + 'A');
  }
  return type;
}

void LocalNotification::Schedule(std::int64_t delaySeconds) {
  if (_scheduler != nullptr) {
    _scheduler->Schedule(Type(), delaySeconds);
  } else {
    Services::Log()->Warning("cannot schedule local notification, scheduler is null");
  }
}

void LocalNotification::Cancel() {
  if (_scheduler != nullptr) {
    _scheduler->CancelScheduledNotification(Type());
  } else {
    Services::Log()->Warning("cannot cancel local notification, scheduler is null");
  }
}

}  // namespace Halvik
