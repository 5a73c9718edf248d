#pragma once

#include "engine/scene/Component.h"
#include "framework/core/WeakEvent.h"
#include "services/notifications/NotificationScheduler.h"

namespace Halvik {

// The game's side of notifications.
class INotificationsDelegate {
 public:
  virtual ~INotificationsDelegate() = default;

  // Must call `onFinished`, once.
  virtual void SendNotificationToken(const std::string& token, TokenHandler::OnFinished onFinished) = 0;
  virtual bool CanSendToken() const = 0;
  virtual GameNotifications::Definitions GetNotificationDefinitions() = 0;

  WeakEvent<> PlayerAccountChangedEvent;
};

// Creates the scheduler and the token handler. The game derives from it.
class NotificationsInitializer : public Component {
 public:
  // Call it after FirebaseCore has been created.
  void Setup();
  INotificationScheduler* Scheduler() const { return _scheduler.Get(); }

 protected:
  // The delegate must live as long as this component.
  virtual INotificationsDelegate& GetNotificationsDelegate() = 0;
  virtual NotificationStorage GetStorage() = 0;
  virtual std::string Translate(const std::string& lexiconTag) const = 0;

 private:
  friend struct NotificationsInitializerType;

  std::shared_ptr<INotificationManager> CreateManager() const;
  void OnPlayerAccountChanged();

  std::string _settings = "Halvik/NotificationsSettings";  // the path of the settings asset
  Ref<NotificationScheduler> _scheduler;
};

}  // namespace Halvik
