/*
 * Ties the reminders and the push token to the player's login. Events drive it: a change of
 * language reschedules the reminders, a startup without a token cancels them, and a login checks
 * whether the account has changed. The other methods supply what the base class needs, such as
 * definitions, storage and translations.
 */
#include "game/shell/platform/NotificationsInitializer.h"

#include "engine/base/Type.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/flow/Gameplay.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/start/GameActions.h"
#include "game/shell/platform/GameReminders.h"

namespace Zemlo {

TYPE(NotificationsInitializer, Halvik::NotificationsInitializer) {}

namespace {
// These have to match what Type() returns in the two player reminders, as the scheduler finds them
// by it. The test notification is not listed, so a logout or a new language leaves it alone.
constexpr const char* PlayerReminders[] = {"energy_full", "soon_to_be_kicked"};
}

void NotificationsInitializer::Start() {
  GameServices::Subscribe<PlayerLoggedInEventData>(this);
  GameServices::Subscribe<GameStateEventData>(this);
  GameServices::Subscribe<LocalizationChangedEvent>(this);
}

// Scheduled reminders contain translated texts. Before the login, rescheduling would cancel them.
void NotificationsInitializer::OnEvent(LocalizationChangedEvent&) {
  if (MyPlayerId() == 0 || Scheduler() == nullptr) return;
  for (const char* type : PlayerReminders) Scheduler()->Reschedule(type);
}

// Switching accounts restarts the game, which logs in without a PlayerLoggedInEventData.
void NotificationsInitializer::OnEvent(GameStateEventData& event) {
  if (event.Is<GameStateStartup>()) CancelAfterLogout();
  if (!event.Is<GameStatePlayerLoggedIn>()) return;
  const std::int64_t previous = std::exchange(_lastPlayerId, MyPlayerId());
  // Going from player 7 to 9 raises the event; 7 to 7 does not, nor does a previous id of 0.
  if (previous != 0 && previous != _lastPlayerId) PlayerAccountChangedEvent.Raise();
}

void NotificationsInitializer::CancelAfterLogout() {
  // A stored token means that the player is still logged in, so a plain restart keeps the
  // reminders.
  if (Scheduler() == nullptr || !GameServices::LocalData()->Token->Get().empty()) return;
  for (const char* type : PlayerReminders) Scheduler()->CancelScheduledNotification(type);
}

void NotificationsInitializer::SendNotificationToken(const std::string& token, TokenHandler::OnFinished onFinished) {
  if (Gameplay* gameplay = GameServices::Game()) {
    gameplay->GameActions->SendPushNotificationToken(token, std::move(onFinished));
  } else if (onFinished) {
    // Answers even without a game, so that the caller is not left waiting.
    onFinished(false);
  }
}

bool NotificationsInitializer::CanSendToken() const {
  LocalDataManager* localData = GameServices::LocalData();
  return MyPlayerId() > 0 && localData && !localData->Token->Get().empty();
}

GameNotifications::Definitions NotificationsInitializer::GetNotificationDefinitions() {
  GameNotifications::Definitions definitions{std::make_shared<EnergyFullNotification>(Scheduler()),
                                             std::make_shared<SoonToBeKickedNotification>(Scheduler())};
  // Only builds other than production know the test notification.
  if (!DeviceInfo::IsProdBuild()) definitions.push_back(std::make_shared<TestNotification>(Scheduler()));
  return definitions;
}

NotificationStorage NotificationsInitializer::GetStorage() {
  const LocalDataManager* localData = GameServices::LocalData();
  if (!localData) return {};
  return {localData->AskedForNotifications, localData->ScheduledNotifications, localData->UseLocalNotifications,
          localData->EnabledNotificationTypes};
}

std::string NotificationsInitializer::Translate(const std::string& lexiconTag) const {
  auto* localization = FindService<ILocalization>();
  // Without a localization service the text is the tag itself.
  return localization ? localization->Translate(lexiconTag) : lexiconTag;
}

}  // namespace Zemlo
