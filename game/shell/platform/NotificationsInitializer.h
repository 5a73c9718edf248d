#pragma once

#include "framework/core/IEventListener.h"
#include "framework/net/GameState.h"
#include "framework/ui/text/ILocalization.h"
#include "game/flow/EventData.h"
#include "services/notifications/NotificationsInitializer.h"

namespace Zemlo {

// Supplies the game's reminders, settings and texts, and sends the push token for every account that logs in.
class NotificationsInitializer : public Halvik::NotificationsInitializer,
                                 public INotificationsDelegate,
                                 public IEventListener<PlayerLoggedInEventData>,
                                 public IEventListener<GameStateEventData>,
                                 public IEventListener<LocalizationChangedEvent> {
 public:
  void SendNotificationToken(const std::string& token, TokenHandler::OnFinished onFinished) override;
  bool CanSendToken() const override;
  GameNotifications::Definitions GetNotificationDefinitions() override;

  void OnEvent(PlayerLoggedInEventData&) override { PlayerAccountChangedEvent.Raise(); }
  void OnEvent(GameStateEventData& event) override;
  void OnEvent(LocalizationChangedEvent& event) override;

 protected:
  void Start() override;
  INotificationsDelegate& GetNotificationsDelegate() override { return *this; }
  NotificationStorage GetStorage() override;
  std::string Translate(const std::string& lexiconTag) const override;

 private:
  void CancelAfterLogout();  // the next player on this device must not get the reminders

  std::int64_t _lastPlayerId = 0;
};

}  // namespace Zemlo
