#pragma once

#include <cstdint>
#include <cstdlib>
#include <memory>
#include <string>

#include "engine/base/Format.h"
#include "engine/base/Ref.h"
#include "parts/core/gifts/Gift.h"

// What in-game toasts show. They have nothing to do with the notifications of the phone.

namespace Zemlo {

class LocalNotificationSlotBase;

// The base of the data that a toast shows.
struct NotificationSlotConfig {
  virtual ~NotificationSlotConfig() = default;
  // A toast is not queued again while one of the same module about the same subject waits or is shown.
  virtual std::string Subject() const { return {}; }
  // A toast that waits for its turn until its news is over is not shown.
  virtual bool IsOver(std::int64_t /*now*/) const { return false; }
};

struct NotificationSlotGiftConfig : NotificationSlotConfig {
  explicit NotificationSlotGiftConfig(std::shared_ptr<Parts::Gift> gift) : Gift(std::move(gift)), GiftId(Gift->Id) {}
  std::string Subject() const override { return std::to_string(GiftId); }

  std::shared_ptr<Parts::Gift> Gift;  // empty once it has been collected
  std::int64_t GiftId;
};

struct NotificationSlotBattleConfig : NotificationSlotConfig {
  std::int64_t BattleId = 0;
  std::int64_t GuildId = 0;  // the guild that scored
  std::int32_t LineNo = 0;   // number of finished lines
  std::int32_t Score1 = 0, Score2 = 0;
  bool Won = false;  // team 1 scored
  std::int32_t OldScore1 = 0, OldScore2 = 0;

  std::string Subject() const override { return Format("{0} {1}", BattleId, LineNo); }
  std::int32_t Score1Diff() const { return std::abs(Score1 - OldScore1); }
  std::int32_t Score2Diff() const { return std::abs(Score2 - OldScore2); }
};

// Places in the guild's level ranking, from 1.
struct NotificationSlotGuildRankingPositionChangedConfig : NotificationSlotConfig {
  NotificationSlotGuildRankingPositionChangedConfig(std::int32_t oldPosition, std::int32_t newPosition)
      : OldPosition(oldPosition), NewPosition(newPosition) {}

  std::int32_t OldPosition;
  std::int32_t NewPosition;
};

// A toast waiting for its turn.
struct NotificationConfig {
  Ref<LocalNotificationSlotBase> Slot;  // the template
  std::shared_ptr<const NotificationSlotConfig> Config;
  std::int32_t Priority = 0;  // lower comes first
  std::int64_t QueuedAt = 0;  // set by the manager
};

}  // namespace Zemlo
