/*
 * Connects the game's notification delegate to a new scheduler when Setup is called. The
 * delegate's functions are wrapped so that they check the component before they touch the
 * delegate, and the Android manager is built only outside the editor and when its package is
 * available. A later account change makes the token handler send the token again.
 */
#include "services/notifications/NotificationsInitializer.h"

#include "engine/app/Resources.h"
#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "services/notifications/device/EnginePackageAndroidNotificationManager.h"
#include "services/platform/firebase/FirebaseCore.h"

namespace Halvik {

TYPE(NotificationsInitializer, Component) {
  Field("_settings", &NotificationsInitializer::_settings);
}

void NotificationsInitializer::Setup() {
  const Ref<NotificationsInitializer> self = this;
  INotificationsDelegate& game = GetNotificationsDelegate();
  const auto sendToken = [self, &game](const std::string& token, const TokenHandler::OnFinished& onFinished) {
    if (self) {
      game.SendNotificationToken(token, onFinished);
    } else if (onFinished) {
      // Answering false settles the token handler's request, which would otherwise stay pending
      // and block later sends.
      onFinished(false);
    }
  };
  // Once the component is gone the delegate may be gone too, so self is tested before game is
  // used.
  const auto canSendToken = [self, &game] { return self && game.CanSendToken(); };
  const auto translate = [self](const std::string& tag) { return self ? self->Translate(tag) : tag; };

  const auto scheduler =
      NotificationScheduler::Create(*Services::Core(), {CreateManager(), GetStorage(), sendToken, canSendToken});
  _scheduler = scheduler.get();  // the definitions need it
  scheduler->Initialize(GameNotifications(game.GetNotificationDefinitions(), translate));
  game.PlayerAccountChangedEvent.Subscribe(this, &NotificationsInitializer::OnPlayerAccountChanged);
}

std::shared_ptr<INotificationManager> NotificationsInitializer::CreateManager() const {
  auto* package = FindService<IAndroidNotifications>();
  if (package == nullptr || DeviceInfo::IsEngineEditor()) return nullptr;
  // A missing asset is not an error: the defaults of NotificationsSettings apply, such as the
  // channel id "default".
  const auto settings = Resources::Load<NotificationsSettings>(_settings);
  return std::make_shared<EnginePackageAndroidNotificationManager>(
      *package, FindService<FirebaseCore>(), Services::Log(), settings ? *settings : NotificationsSettings());
}

void NotificationsInitializer::OnPlayerAccountChanged() {
  if (auto* tokens = FindService<INotificationTokenHandler>()) tokens->ResendNotificationToken();
}

}  // namespace Halvik
