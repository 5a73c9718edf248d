#pragma once

#include <cstdint>
#include <string>

#include "framework/core/IEventListener.h"
#include "game/flow/EventData.h"
#include "game/shell/contracts/services/ITutorialManager.h"
#include "services/notifications/LocalNotification.h"

namespace Zemlo {

class Player;

// Reminds a player who has run out of energy in the third training battle. The reminders differ in their delay after
// the next energy point.
class TutorialEnergyNotification : public LocalNotification,
                                   public IEventListener<TutorialStepChangedDataSet>,
                                   public IEventListener<TutorialStoppedEventData>,
                                   public IEventListener<Player> {
 public:
  TutorialEnergyNotification(std::string postfix, std::int64_t secondsDelay, INotificationScheduler* scheduler);

  std::string Type() const override { return "tutorial_notification_" + _postfix; }
  bool InitiallyEnabled() const override { return true; }
  bool BadgeNumberIncrease() const override { return true; }
  void Refresh() override;

  void OnEvent(TutorialStepChangedDataSet&) override { Refresh(); }
  void OnEvent(TutorialStoppedEventData&) override { Refresh(); }
  void OnEvent(Player&) override { Refresh(); }

 private:
  // Returns 0 if the energy point is not awaited.
  std::int64_t GetSecondsLeft(std::int64_t nextEnergyTimestamp, std::int64_t now) const;

  const std::string _postfix;
  const std::int64_t _secondsDelay;
};

}  // namespace Zemlo
