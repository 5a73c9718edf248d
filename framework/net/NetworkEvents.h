#pragma once

#include <string>

#include "framework/core/IEventData.h"

// What the connection tells everybody.

namespace Halvik {

struct NetworkStatusEvent : IEventData {
  enum class StatusType { Unknown = 0, Connected = 1, Error = 2, ServerDown = 3 };

  explicit NetworkStatusEvent(StatusType status) : Status(status) {}
  StatusType Status;
};

// The player's input is to be blocked, or free again.
struct MessageEventData : IEventData {
  MessageEventData(bool block, std::string reason) : Block(block), Reason(std::move(reason)) {}
  bool Block;
  std::string Reason;  // for the log
};

// A text to show to the player.
struct ErrorEventData : IEventData {
  explicit ErrorEventData(std::string message) : Message(std::move(message)) {}
  std::string Message;
};

struct WebSocketClientRecreateEventData : IEventData {};

// Requests were given up: what they would have changed is unknown.
struct NetworkReloadGameRequestEventData : IEventData {};

}  // namespace Halvik
