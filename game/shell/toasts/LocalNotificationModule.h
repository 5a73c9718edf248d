#pragma once

#include <functional>
#include <memory>

#include "engine/scene/Component.h"
#include "game/shell/toasts/LocalNotificationSlot.h"

namespace Zemlo {

// Decides which events are announced with a toast. The manager offers new gifts to its modules; they may also queue
// toasts of their own accord.
class LocalNotificationModule : public Component {
 public:
  using QueueAction = std::function<void(NotificationConfig notification)>;

  // The manager gives its modules their queue action. A module that filters another one's toasts may replace it.
  void Setup(QueueAction queueAction) { _queueAction = std::move(queueAction); }

  // Queues a toast for the gift if the module announces such gifts.
  void QueueNotification(const std::shared_ptr<Gift>& gift);
  void QueueNotification(std::shared_ptr<const NotificationSlotConfig> config, std::int32_t priority);
  void QueueNotification(NotificationConfig notification);

  // Called when the game restarts.
  virtual void ClearCache() {}

 protected:
  static constexpr std::int32_t UsualPriority = 1;

  virtual bool ShouldQueueNotification(const Gift& gift) = 0;

 private:
  friend struct LocalNotificationModuleType;

  Ref<LocalNotificationSlotBase> _slot;  // the template of its toasts
  QueueAction _queueAction;
};

}  // namespace Zemlo
