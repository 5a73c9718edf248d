/*
 * Keeps pending notifications in a stored list and copies that list to the device in one go.
 * Schedule and CancelScheduledNotification edit the list through Load and Save, then RescheduleAll
 * starts a timer that ends in Rebuild; losing focus, pausing or quitting runs a waiting Rebuild
 * early. Rebuild drops entries that are due too soon, numbers the badges, clears the device and
 * sends what the settings allow. Initialize must come before Schedule: without definitions no type
 * has a text, and Schedule would only delete the type's entry.
 */
#include "services/notifications/NotificationScheduler.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Values.h"
#include "framework/core/IApplicationController.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "services/notifications/device/MockedNotificationManger.h"

namespace Halvik {

namespace {

constexpr float RebuildDelaySeconds = 1;
constexpr std::chrono::seconds ShortestNotice{3};
constexpr std::int64_t LongestDelaySeconds = 1'000'000'000;  // keeps a wrong server timestamp from overflowing the date

}  // namespace

std::shared_ptr<NotificationScheduler> NotificationScheduler::Create(ServiceLocator& services,
                                                                     Dependencies dependencies) {
  const std::shared_ptr<NotificationScheduler> scheduler(new NotificationScheduler(services, std::move(dependencies)));
  // Asked before the scheduler is added below, after which it could no longer be true. A scheduler
  // that is not the first keeps empty launch texts.
  const bool isFirst = !services.HasService<INotificationScheduler>();
  services.AddService<INotificationTokenHandler>(scheduler->_tokenHandler);
  if (const auto& application = services.ApplicationController) {
    application->AddOnApplicationFocus({scheduler.get(), &NotificationScheduler::OnFocus});
    application->AddOnApplicationPause({scheduler.get(), &NotificationScheduler::OnPause});
    application->AddOnApplicationQuit({scheduler.get(), &NotificationScheduler::OnQuit});
  }
  services.AddService<INotificationScheduler>(scheduler);
  if (isFirst) scheduler->ReadLaunchNotification();
  return scheduler;
}

NotificationScheduler::NotificationScheduler(ServiceLocator& services, Dependencies dependencies)
    : _services(services),
      _logger(services.Logger->GetWrapper("NOTIFICATIONS")),
      _manager(dependencies.Manager ? dependencies.Manager : std::make_shared<MockedNotificationManger>()),
      _storage(std::move(dependencies.Storage)),
      _tokenHandler(std::make_shared<TokenHandler>(_logger, std::move(dependencies.CanSendToken),
                                                   std::move(dependencies.SendToken), _manager, _storage)) {
  // Missing settings are reported but not refused; this class tests each pointer before using it.
  if (!_storage.AskedForNotifications || !_storage.ScheduledNotifications || !_storage.UseLocalNotifications ||
      !_storage.EnabledNotificationTypes) {
    _logger->Error("storage members are null");
  }
}

void NotificationScheduler::ReadLaunchNotification() {
  _launchNotification = {_manager->AppStartedNotificationTitle(), _manager->AppStartedNotificationMessage()};
  _logger->Info(Format("app started with notification\ntitle: {0}\nmessage: {1}", _launchNotification.Title,
                       _launchNotification.Message));
}

void NotificationScheduler::Initialize(GameNotifications gameImplementation) {
  _logger->Info("initializing with game notification implementation");
  _game = std::move(gameImplementation);
}

void NotificationScheduler::Schedule(const std::string& type, std::int64_t delaySeconds) {
  if (_storage.UseLocalNotifications && _storage.UseLocalNotifications->Get()) {
    Notifications notifications = Load();
    // The old entry goes even if nothing replaces it, as with a delay of 0 or a type that has no
    // definition.
    std::erase_if(notifications, [&](const NotificationData& data) { return data.Type == type; });
    if (const auto text = _game.TextOf(type); text && delaySeconds >= 1) {
      // The texts are stored translated, so a change of language shows only once the type is
      // scheduled again. With the clock at 100, a delay of 60 gives a FireDate of 161.
      notifications.push_back(
          {.FireDate = After(delaySeconds) + std::chrono::seconds(1),
           .IncreaseBadge = DeviceInfo::Platform() != Platform::Android && _game.IncreasesBadge(type),
           .Message = text->Message,
           .Title = text->Title,
           .Type = type});
    }
    Save(std::move(notifications));
  }
  RescheduleAll();
}

void NotificationScheduler::CancelScheduledNotification(const std::string& type) {
  Notifications notifications = Load();
  std::erase_if(notifications, [&](const NotificationData& data) { return data.Type == type; });
  Save(std::move(notifications));
  RescheduleAll();
}

bool NotificationScheduler::HasScheduledNotification(const std::string& type) const {
  const Notifications notifications = Load();
  const auto found = std::ranges::find(notifications, type, &NotificationData::Type);
  // An entry stays in the list after its time until the next Rebuild, so finding it does not prove
  // that it is still to come.
  return found != notifications.end() && found->FireDate > Now();
}

void NotificationScheduler::RescheduleAll() {
  // Each call restarts the wait, so calls at 0 and 0.4 seconds lead to a single rebuild at about
  // 1.4. Without a runner the change stays in the stored list only.
  Sequences::Stop(_pendingRebuild);
  if (ICoroutineRunner* runner = _services.CoroutineRunner()) {
    _pendingRebuild = runner->ScheduleWithSeconds([this] { Rebuild(); }, RebuildDelaySeconds);
  }
}

void NotificationScheduler::ForceScheduleDelayedNotifications() {
  // Does nothing unless a rebuild is waiting, so losing focus and then pausing does not rebuild
  // twice.
  if (Sequences::Stop(_pendingRebuild)) Rebuild();
}

void NotificationScheduler::Rebuild() {
  _pendingRebuild = {};
  Notifications notifications = Load();
  const auto earliest = Now() + ShortestNotice;
  // With the clock at 101, `earliest` is 104: an entry for 103 is dropped and one for 104 stays.
  std::erase_if(notifications, [&](const NotificationData& data) { return data.FireDate < earliest; });
  std::ranges::stable_sort(notifications, {}, &NotificationData::FireDate);
  std::int32_t badge = 0;
  // The badge is a running total in the order of firing, hence the sort first: IncreaseBadge
  // values of true, false, true give 1, 1, 2.
  for (NotificationData& data : notifications) data.BadgeNumber = badge += data.IncreaseBadge;
  Save(notifications);

  _logger->Info("cancel all scheduled notifications");
  // Comes before the checks below, so that turning a setting off also withdraws what was sent
  // earlier. The list is already saved and can be sent again once the setting is back on.
  _manager->CancelAll();
  if (_storage.AskedForNotifications && !_storage.AskedForNotifications->Get()) return;
  if (_storage.UseLocalNotifications && !_storage.UseLocalNotifications->Get()) return;
  for (const NotificationData& data : notifications) {
    if (IsEnabled(data.Type)) {
      _logger->Info("send notification:\n" + ToJson(data, true));
      _manager->SendNotification(data);
    } else {
      _logger->Info("send notification skipped, notification disabled: " + data.Type);
    }
  }
}

bool NotificationScheduler::IsEnabled(const std::string& type) const {
  if (_storage.EnabledNotificationTypes) {
    const auto& choices = _storage.EnabledNotificationTypes->Get();
    // A stored choice, true or false, comes before the definition's default.
    if (const auto choice = choices.find(type); choice != choices.end()) return choice->second;
  }
  return _game.IsEnabledByDefault(type);
}

void NotificationScheduler::ScheduleTestNotification(const std::string& title, const std::string& message,
                                                     std::int64_t delaySeconds, std::int32_t badgeNumber) {
  _manager->SendNotification(
      {.BadgeNumber = badgeNumber, .FireDate = After(delaySeconds), .Message = message, .Title = title});
}

void NotificationScheduler::DisablePushNotifications(std::function<void(bool)> onFinished) {
  _tokenHandler->SetEmptyToken(std::move(onFinished));
}

void NotificationScheduler::OnPause(bool isPaused) {
  // The badge and the delivered notifications are cleared on return to the app as well as on
  // leaving it. Only leaving forces the waiting rebuild, whose timer may not get to run in the
  // background.
  _logger->Info("Setting App icon Badge to: 0");
  _manager->SetAppBadgeIcon(0);
  _logger->Info("cancel all delivered notifications");
  _manager->CancelAllDeliveredNotifications();
  if (isPaused) ForceScheduleDelayedNotifications();
}

std::chrono::system_clock::time_point NotificationScheduler::Now() const {
  return std::chrono::sys_seconds(std::chrono::seconds(_services.UnixTimeProvider->GetUnixTimeSeconds()));
}

std::chrono::system_clock::time_point NotificationScheduler::After(std::int64_t delaySeconds) const {
  // A delay of -5 counts as 0, and one of two billion is cut to one billion.
  return Now() + std::chrono::seconds(std::clamp<std::int64_t>(delaySeconds, 0, LongestDelaySeconds));
}

NotificationScheduler::Notifications NotificationScheduler::Load() const {
  return _storage.ScheduledNotifications ? _storage.ScheduledNotifications->Get() : Notifications();
}

void NotificationScheduler::Save(Notifications notifications) {
  const auto& setting = _storage.ScheduledNotifications;
  // The comparison spares a write when the list has not changed.
  if (setting && setting->Get() != notifications) setting->Set(std::move(notifications));
}

}  // namespace Halvik
