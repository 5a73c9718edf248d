/*
 * Puts three energy reminders of the tutorial, set with 0, 86400 and 172800 seconds, in front of
 * the definitions that the base class returns.
 */
#include "game/shell/platform/NotificationsInitializer.h"

#include "engine/base/Type.h"
#include "game/tutorial/initial/energy/TutorialEnergyNotification.h"

namespace Wavecrest {

// Adds the reminders of the first-start tutorial to those of the game.
class NotificationsInitializer : public Zemlo::NotificationsInitializer {
 public:
  GameNotifications::Definitions GetNotificationDefinitions() override {
    constexpr std::int64_t Day = 86400;
    GameNotifications::Definitions definitions{
        std::make_shared<Zemlo::TutorialEnergyNotification>("1h", 0, Scheduler()),
        std::make_shared<Zemlo::TutorialEnergyNotification>("1d", Day, Scheduler()),
        std::make_shared<Zemlo::TutorialEnergyNotification>("2d", 2 * Day, Scheduler())};
    // The qualified name calls the base version; without it the method would call itself without
    // end.
    const auto others = Zemlo::NotificationsInitializer::GetNotificationDefinitions();
    definitions.insert(definitions.end(), others.begin(), others.end());
    return definitions;
  }
};

TYPE(NotificationsInitializer, Zemlo::NotificationsInitializer) {}

}  // namespace Wavecrest
