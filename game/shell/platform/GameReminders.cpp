/*
 * Turns times from the player's data into local notifications. Each change of the player cancels a
 * reminder and schedules it again from a fresh DueTimestamp.
 */
#include "game/shell/platform/GameReminders.h"

#include "game/flow/GameServices.h"
#include "game/flow/player/PlayerHandler.h"
#include "game/model/Root.h"
#include "game/model/player/Player.h"

namespace Zemlo {

namespace {

constexpr std::int64_t KickWarningSeconds = 6 * 3600;

}  // namespace

PlayerNotification::PlayerNotification(INotificationScheduler* scheduler) : LocalNotification(scheduler) {
  GameServices::Subscribe<Player>(this);
}

void PlayerNotification::Refresh() {
  Cancel();
  const std::int64_t due = DueTimestamp();
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  // Drops 0, past times and a time just one second ahead: if now is 1000, 1001 is dropped and 1002
  // is scheduled in 2 seconds.
  if (due > now + 1) Schedule(due - now);
}

std::int64_t EnergyFullNotification::DueTimestamp() const {
  const auto* energy = FindService<PlayerHandler>();
  return energy ? energy->MaxEnergyTimestamp() : 0;
}

std::int64_t SoonToBeKickedNotification::DueTimestamp() const {
  const Player* player = Live().Player.get();
  // Only a value that was sent and is 0 allows the reminder.
  if (!player || !player->KickedFromGuild.IsSent() || player->KickedFromGuild.Value() != 0) return 0;
  const std::int64_t kick = player->PredictedKickTimestamp.Value();
  // A kick at 100000 gives 78400.
  return kick > 0 ? kick - KickWarningSeconds : 0;
}

void TestNotification::Refresh() {
  Cancel();
  if (DelaySeconds > 0) Schedule(DelaySeconds);
}

}  // namespace Zemlo
