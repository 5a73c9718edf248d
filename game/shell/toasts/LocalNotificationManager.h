#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <vector>

#include "framework/core/IEventListener.h"
#include "framework/net/GameState.h"
#include "game/shell/toasts/LocalNotificationModule.h"
#include "parts/core/gifts/Gifts.h"

namespace Zemlo {

// Shows toasts: small banners about what has just happened, one at a time. Its modules decide what is announced. A
// toast makes way for an alert or a celebration and comes back afterwards, unless it is old news by then.
class LocalNotificationManager : public Component,
                                 public IEventListener<Gifts>,
                                 public IEventListener<GameStateEventData> {
 public:
  void OnEvent(Gifts& gifts) override;
  void OnEvent(GameStateEventData& state) override;

 protected:
  void Awake() override;
  void Update() override;

  // A tutorial may hold back the toasts of real gifts. Those that it makes up itself have no positive id.
  virtual bool CanShowNotification(const Gift& gift) const;

 private:
  friend struct LocalNotificationManagerType;

  void QueueNotification(NotificationConfig notification);
  bool IsQueued(const NotificationConfig& notification) const;
  void ShowNext();
  void Interrupt();
  // Reuses the last instance if it is of the same class. Returns null if there is no template.
  LocalNotificationSlotBase* GetOrCreate(const NotificationConfig& notification);
  void OnFinished();
  void Dismiss();  // all toasts
  void QueueNextNotification(const std::shared_ptr<Gift>& gift);
  void ClearCache();

  std::vector<Ref<LocalNotificationModule>> _modules;
  Ref<SceneObject> _content;  // the parent of the toasts

  std::deque<NotificationConfig> _queue;  // by priority
  std::optional<NotificationConfig> _current;
  std::int64_t _currentSince = 0;
  Ref<LocalNotificationSlotBase> _spawnedSlot;
  std::optional<std::int64_t> _lastSeenTimestamp;  // of the gifts that the modules have seen
};

}  // namespace Zemlo
