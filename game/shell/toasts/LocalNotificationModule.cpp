/*
 * Narrows each notification down to one call of the queue action: a gift must first be accepted by
 * ShouldQueueNotification, then the module's template and a priority are added.
 */
#include "game/shell/toasts/LocalNotificationModule.h"

namespace Zemlo {

TYPE(LocalNotificationModule, Component) {
  Field("_slot", &LocalNotificationModule::_slot).Optional();
}

void LocalNotificationModule::QueueNotification(const std::shared_ptr<Gift>& gift) {
  if (gift && ShouldQueueNotification(*gift)) {
    QueueNotification(std::make_shared<NotificationSlotGiftConfig>(gift), UsualPriority);
  }
}

void LocalNotificationModule::QueueNotification(std::shared_ptr<const NotificationSlotConfig> config,
                                                std::int32_t priority) {
  QueueNotification(NotificationConfig{.Slot = _slot, .Config = std::move(config), .Priority = priority});
}

void LocalNotificationModule::QueueNotification(NotificationConfig notification) {
  // The manager dereferences the config, so a null one ends here. Before Setup there is no action,
  // and nothing is queued.
  if (notification.Config && _queueAction) _queueAction(std::move(notification));
}

}  // namespace Zemlo
