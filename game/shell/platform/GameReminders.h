#pragma once

#include "framework/core/IEventListener.h"
#include "services/notifications/LocalNotification.h"

namespace Zemlo {

class Player;

// A reminder whose time depends on the player's data.
class PlayerNotification : public LocalNotification, public IEventListener<Player> {
 public:
  explicit PlayerNotification(INotificationScheduler* scheduler);

  bool InitiallyEnabled() const override { return true; }
  bool BadgeNumberIncrease() const override { return true; }
  void Refresh() override;
  void OnEvent(Player&) override { Refresh(); }

 protected:
  // In server time; 0 if no reminder is needed.
  virtual std::int64_t DueTimestamp() const = 0;
};

class EnergyFullNotification : public PlayerNotification {
 public:
  using PlayerNotification::PlayerNotification;
  std::string Type() const override { return "energy_full"; }

 protected:
  std::int64_t DueTimestamp() const override;
};

// Warns six hours before the guild would remove the player for inactivity.
class SoonToBeKickedNotification : public PlayerNotification {
 public:
  using PlayerNotification::PlayerNotification;
  std::string Type() const override { return "soon_to_be_kicked"; }

 protected:
  std::int64_t DueTimestamp() const override;
};

// Scheduled by the console command "notif.test".
class TestNotification : public LocalNotification {
 public:
  static constexpr const char* NotificationType = "local_test_notif";
  static inline std::int32_t DelaySeconds = 0;

  using LocalNotification::LocalNotification;
  std::string Type() const override { return NotificationType; }
  bool InitiallyEnabled() const override { return true; }
  bool BadgeNumberIncrease() const override { return true; }
  void Refresh() override;
};

}  // namespace Zemlo
