#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/flow/gifts/GiftsDiff.h"
#include "parts/core/counters/DataUpdateEvents.h"

namespace Zemlo {

// Holds back the gifts that an update added or removed, until a GiftsUpdateExecute or the delay time releases them.
struct GiftsUpdateDelay : DataUpdateDelayEventData<GiftsDiff> {
  explicit GiftsUpdateDelay(std::int32_t updateNumber, std::optional<float> autoExecuteDelayTime = {})
      : DataUpdateDelayEventData(updateNumber, autoExecuteDelayTime) {}
};

struct GiftsUpdateExecute : DataUpdateExecute {
  using DataUpdateExecute::DataUpdateExecute;
};

// Adds points to the shown battle score, flying in from a screen position.
struct ScoreUpdateExecute : DataUpdateExecute {
  ScoreUpdateExecute(std::int32_t updateNumber, Vector2 animationStart, std::int64_t amount)
      : DataUpdateExecute(updateNumber, animationStart), Amount(amount) {}

  const std::int64_t Amount;
};

// Raised when the level-up panel has closed.
struct PlayerLevelChangedEventData : IEventData {};

// Raised when the home screen's popup queue is enabled or disabled.
struct PopupOpenerChangedStateEvent : IEventData {
  explicit PopupOpenerChangedStateEvent(bool isActive) : IsActive(isActive) {}

  const bool IsActive;
};

}  // namespace Zemlo
