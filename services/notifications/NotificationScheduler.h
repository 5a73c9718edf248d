/*
 * Declares the scheduler that treats its stored list as the source and the device's schedule as a
 * copy of it. Focus, pause and quit events all arrive in OnPause, and the launch texts are read at
 * creation and then answered from memory. The manager, storage and token handler are fixed at
 * construction, while the definitions come later through Initialize.
 */
#pragma once

#include "services/notifications/GameNotifications.h"
#include "services/notifications/INotificationScheduler.h"
#include "services/notifications/TokenHandler.h"

namespace Halvik {

class ServiceLocator;

// Keeps the pending notifications in a stored list, and replaces the device's whole schedule with that list shortly
// after a change or when the app leaves the foreground.
class NotificationScheduler : public INotificationScheduler, public Tracked {
 public:
  struct Dependencies {
    std::shared_ptr<INotificationManager> Manager;  // a mock is used if null
    NotificationStorage Storage;
    Halvik::TokenHandler::TokenSender SendToken;
    std::function<bool()> CanSendToken;
  };

  // Registers the services INotificationTokenHandler and INotificationScheduler.
  static std::shared_ptr<NotificationScheduler> Create(ServiceLocator& services, Dependencies dependencies);
  // The waiting rebuild holds a bare `this`, so it must be stopped before the object goes.
  ~NotificationScheduler() override { Sequences::Stop(_pendingRebuild); }

  void Initialize(GameNotifications gameImplementation);

  std::optional<bool> NotificationsEnabled() const override { return _manager->NotificationsEnabled(); }
  std::string AppStartNotificationTitle() const override { return _launchNotification.Title; }
  std::string AppStartNotificationMessage() const override { return _launchNotification.Message; }

  void Schedule(const std::string& type, std::int64_t delaySeconds) override;
  void CancelScheduledNotification(const std::string& type) override;
  // Does not touch the list itself; that changes when the definition's Refresh calls back into
  // Schedule or CancelScheduledNotification.
  void Reschedule(const std::string& type) override { _game.Reschedule(type); }
  bool HasScheduledNotification(const std::string& type) const override;
  void ForceScheduleDelayedNotifications() override;
  void RescheduleAll() override;
  void ScheduleTestNotification(const std::string& title, const std::string& message, std::int64_t delaySeconds,
                                std::int32_t badgeNumber) override;
  void DisablePushNotifications(std::function<void(bool)> onFinished) override;

 private:
  using Notifications = std::vector<NotificationData>;

  NotificationScheduler(ServiceLocator& services, Dependencies dependencies);

  std::chrono::system_clock::time_point Now() const;
  std::chrono::system_clock::time_point After(std::int64_t delaySeconds) const;
  Notifications Load() const;
  void Save(Notifications notifications);
  bool IsEnabled(const std::string& type) const;
  void Rebuild();
  void ReadLaunchNotification();

  // Losing focus counts as a pause, so waiting changes reach the device even if no pause event
  // follows.
  void OnFocus(bool hasFocus) { OnPause(!hasFocus); }
  void OnPause(bool isPaused);
  void OnQuit() { OnPause(true); }

  // Not owned. The clock and the coroutine runner are fetched from it at each use, so it must
  // still exist whenever this object is called.
  ServiceLocator& _services;
  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<INotificationManager> _manager;
  const NotificationStorage _storage;
  // Built from _logger, _manager and _storage, and so must stay declared after them, because
  // members are initialized in the order of declaration.
  const std::shared_ptr<TokenHandler> _tokenHandler;
  GameNotifications _game;
  NotificationText _launchNotification;
  SequenceHandle _pendingRebuild;
};

}  // namespace Halvik
