#pragma once

#include <string>

#include "framework/core/IEventData.h"

// Events published by the connection.

namespace Halvik {

struct NetworkStatusEvent : IEventData {
  enum class StatusType { Unknown = 0, Connected = 1, Error = 2, ServerDown = 3 };

  explicit NetworkStatusEvent(StatusType status) : Status(status) {}
  StatusType Status;
};

// Requests that player input be blocked or unblocked.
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

// Pending requests were abandoned, so their effect on the game state is unknown.
struct NetworkReloadGameRequestEventData : IEventData {};

}  // namespace Halvik
