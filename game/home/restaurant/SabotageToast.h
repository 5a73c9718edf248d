#pragma once

#include <vector>

#include "game/shell/toasts/LocalNotificationModule.h"

namespace Zemlo {

struct SabotageElementNotificationSlotConfig : NotificationSlotConfig {};

// Tells the player that somebody has destroyed an element of the restaurant. Does nothing in a game without the home
// roll.
class LocalNotificationSabotageElementModule : public LocalNotificationModule {
 public:
  // The lists have one entry for each element; true if it is destroyed.
  static bool IsDestroyedSomething(const std::vector<bool>& prev, const std::vector<bool>& current);

 protected:
  bool ShouldQueueNotification(const Gift&) override { return false; }
  void Start() override;

 private:
  Sequence WaitForController();
  void Check();

  std::vector<bool> _prevSlots;
};

}  // namespace Zemlo
