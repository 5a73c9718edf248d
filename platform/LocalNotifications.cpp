/*
 * Keeps a schedule of notifications in local storage and moves each one to the displayed list when
 * its time comes. Send adds to the schedule, and Tick compares it with the current time. A
 * displayed notification that is tapped is stored as well, and the constructor of the next run
 * turns it into the launch notification.
 */
#include "platform/LocalNotifications.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "framework/core/files/JsonFileLocalDataStorage.h"
#include "framework/core/util/DateTimeText.h"
#include "platform/NextTick.h"

namespace Halvik {

namespace {

std::string DescribeNotification(const NotificationData& data) {
  return Format("{0} | {1} | {2}", data.Title, data.Message, DateTimeText(data.FireDate));
}

}  // namespace

LocalNotifications::LocalNotifications(ServiceLocator& services)
    : _services(services), _storage(JsonFileLocalDataStorage::Create(services, "", "device_notifications.dat")) {
  if (const auto tapped = _tapped.Get()) {
    _launchNotification = AndroidNotification{.Title = tapped->Title, .Text = tapped->Message};
    // Cleared once read, so that the start after this one is an ordinary launch again.
    _tapped.Clear();
  }
}

Promise<> LocalNotifications::RequestPermission() {
  return NextTick();
}

void LocalNotifications::Send(const AndroidNotification& notification, const std::string& channelId) {
  // Only the channel registered last is known. RegisterChannel must come before Send, or the
  // notification is logged as an error and dropped.
  if (channelId != _channelId) {
    _logger->Error("unknown channel: " + channelId);
    return;
  }
  const NotificationData data{
      .FireDate = notification.FireTime, .Message = notification.Text, .Title = notification.Title};
  _scheduled.Modify([&](Notifications& scheduled) { scheduled.push_back(data); });
  _logger->Info("scheduled: " + DescribeNotification(data));
}

void LocalNotifications::CancelAllScheduled() {
  if (!_scheduled.Get().empty()) _scheduled.Set({});
}

void LocalNotifications::Tick() {
  const std::chrono::sys_seconds now(std::chrono::seconds(_services.UnixTimeProvider->GetUnixTimeSeconds()));
  const auto isDue = [now](const NotificationData& data) { return data.FireDate <= now; };
  // Leaves the stored schedule untouched on the ticks when nothing is due.
  if (std::ranges::none_of(_scheduled.Get(), isDue)) return;
  for (const NotificationData& data : _scheduled.Get()) {
    // While posting is not allowed, a due notification is not displayed, yet it is removed from
    // the schedule below. Allowing notifications later does not bring it back.
    if (!isDue(data) || !IsAllowedToPost()) continue;
    _logger->Info("shown: " + DescribeNotification(data));
    _displayed.push_back(data);
  }
  _scheduled.Modify([&](Notifications& scheduled) { std::erase_if(scheduled, isDue); });
}

std::string LocalNotifications::Describe() {
  std::string text;
  for (const NotificationData& data : _displayed) text += "shown: " + DescribeNotification(data) + "\n";
  for (const NotificationData& data : _scheduled.Get()) text += "scheduled: " + DescribeNotification(data) + "\n";
  return text.empty() ? "no notifications" : text;
}

bool LocalNotifications::TapDisplayed() {
  if (_displayed.empty()) return false;
  // The latest one is at the back, since Tick appends. It leaves the displayed list, so another
  // call takes the one before it and overwrites the stored tap.
  _tapped.Set(_displayed.back());
  _displayed.pop_back();
  return true;
}

}  // namespace Halvik
