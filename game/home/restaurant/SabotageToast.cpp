/*
 * Queues a toast when an element of the player's restaurant is newly destroyed. Start launches a
 * sequence that waits for the parts container, checks once and then checks again whenever the home
 * roll controller reports changed player data. Each check compares the current flags with those of
 * the check before.
 */
#include "game/home/restaurant/SabotageToast.h"

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/dormant/homeroll/HomeRollController.h"

namespace Zemlo {

class SabotageElementNotificationSlot : public LocalNotificationSlot<SabotageElementNotificationSlotConfig> {
 protected:
  void OnSetup(const SabotageElementNotificationSlotConfig*) override {}  // the template shows everything
};

TYPE(SabotageElementNotificationSlot, LocalNotificationSlotBase) {}
TYPE(LocalNotificationSabotageElementModule, LocalNotificationModule) {}

bool LocalNotificationSabotageElementModule::IsDestroyedSomething(const std::vector<bool>& prev,
                                                                  const std::vector<bool>& current) {
  for (std::size_t index = 0; index < current.size(); ++index) {
    // Only the step from intact to destroyed counts, and an element that prev lacks is taken as
    // intact. So {} against {false, true} gives true, while {true} against {true} gives false.
    if (current[index] && (index >= prev.size() || !prev[index])) return true;
  }
  return false;
}

void LocalNotificationSabotageElementModule::Start() {
  StartSequence(WaitForController());
}

Sequence LocalNotificationSabotageElementModule::WaitForController() {
  while (FindService<PartsContainer>() == nullptr) co_await NextFrame();
  // The container has all its controllers from the start.
  auto* controller = PartsContainer::Get<HomeRollController>();
  if (controller == nullptr) co_return;
  // _prevSlots is still empty here, so damage that exists at the start is reported without waiting
  // for a change.
  Check();
  controller->OnChangedPlayerData().Subscribe(this, &LocalNotificationSabotageElementModule::Check);
}

void LocalNotificationSabotageElementModule::Check() {
  const auto* controller = PartsContainer::Get<HomeRollController>();
  if (controller == nullptr) return;
  const std::vector<bool> current = controller->GetElementsStatusInPlayerRestaurant();
  if (IsDestroyedSomething(_prevSlots, current)) {
    QueueNotification(std::make_shared<SabotageElementNotificationSlotConfig>(), UsualPriority);
  }
  // Stored even if nothing was queued. A repair is remembered this way, and the same element can
  // be reported again when it is next destroyed.
  _prevSlots = current;
}

}  // namespace Zemlo
