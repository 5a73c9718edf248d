#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "framework/core/IEventData.h"

namespace Parts {

// Asks the game to show a message to the player.
struct AlertEventData : IEventData {
  explicit AlertEventData(std::string message) : Message(std::move(message)) {}
  const std::string Message;
};

struct NotEnoughResourcesEvent : IEventData {
  NotEnoughResourcesEvent(std::int64_t requiredAmount, std::int64_t currentAmount)
      : RequiredAmount(requiredAmount), CurrentAmount(currentAmount) {}
  const std::int64_t RequiredAmount;
  const std::int64_t CurrentAmount;
};

// Events between the roll logic and the dice view.
struct DicesResetEvent : IEventData {};
struct DicesStartRollingEvent : IEventData {};
struct DicesShowRollingResultEvent : IEventData {
  explicit DicesShowRollingResultEvent(std::vector<std::int32_t> symbols) : Symbols(std::move(symbols)) {}
  const std::vector<std::int32_t> Symbols;  // the face that each die lands on
};
struct DicesShowResultEvent : IEventData {};
struct DicesRollAnimationFinishedEvent : IEventData {};

}  // namespace Parts
