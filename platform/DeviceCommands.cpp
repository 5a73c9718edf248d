/*
 * Drives the local platform services from the console, so that links, notifications and the
 * keyboard can be tried without a phone. Each command looks up its service by interface, then
 * either raises an event on it or casts it to the local implementation for calls the interface
 * lacks. Nothing is cached, so a command acts on the service registered at that moment.
 */
#include <stdexcept>

#include "engine/base/Command.h"
#include "framework/core/FindService.h"
#include "platform/LocalKeyboard.h"
#include "platform/LocalNotifications.h"
#include "services/platform/IAppLinks.h"
#include "services/platform/firebase/IFirebaseSdk.h"

// Console commands for what a player does on a phone, outside the app.

namespace Halvik {

namespace {

// Throws instead of returning null, so the commands can use the result directly.
template <class TService>
TService& DeviceService() {
  auto* service = FindService<TService>();
  if (service == nullptr) throw std::runtime_error("the local platform is not running");
  return *service;
}

// Reaches whoever has subscribed to Activated, which includes LocalAttribution once it has
// started.
void OpenAppLink(std::string url) {
  DeviceService<IAppLinks>().Activated.Raise(url);
}

void OpenDynamicLink(std::string url) {
  DeviceService<IFirebaseSdk>().DynamicLinkReceived.Raise(url);
}

// The cast to a reference throws std::bad_cast if a different implementation is registered.
LocalNotifications& NotificationCentre() {
  return dynamic_cast<LocalNotifications&>(DeviceService<IAndroidNotifications>());
}

std::string ListNotifications() {
  return NotificationCentre().Describe();
}

void AllowNotifications(bool isAllowed) {
  NotificationCentre().SetAllowed(isAllowed);
}

// The effect shows at the next start, not in this run; the returned text tells whether there was a
// notification to tap.
std::string TapNotification() {
  return NotificationCentre().TapDisplayed() ? "the next start comes from this notification"
                                             : "no notification is shown";
}

void UseOnScreenKeyboard(bool isUsed) {
  dynamic_cast<LocalKeyboard&>(DeviceService<IOnScreenKeyboard>()).SetEnabled(isUsed);
}

COMMANDS_AS(DeviceCommands, "device.") {
  Command("link", &OpenAppLink, "opens a link to the app, such as the web store's login link", {"url"});
  Command("dynamic_link", &OpenDynamicLink, "opens a link that the game server redeems", {"url"});
  Command("notifications", &ListNotifications, "lists the shown and the scheduled notifications");
  Command("allow_notifications", &AllowNotifications, "grants or revokes the permission", {"allowed"});
  Command("keyboard", &UseOnScreenKeyboard, "shows an on-screen keyboard while a text is being edited", {"used"});
  Command("tap_notification", &TapNotification, "launches the next run from the latest shown notification");
}

}  // namespace

}  // namespace Halvik
