#pragma once

#include "server/game/Game.h"

namespace Server {

// A guild chat, a chat between two guilds, or a private chat between two players.
struct Channel {
  enum class Kind { Guild, Guilds, Private } Kind;
  Int One = 0, Other = 0;  // guild or player ids; One is the caller's side

  std::string Key() const;  // identical for both sides
  std::vector<Int> Listeners(Game& game) const;
};

// Stores a message and pushes it to all listeners except the writer. Returns the changes for the writer's answer.
Json PostMessage(Game& game, const Channel& channel, Int writer, Json entry);
Json& Messages(Game& game, const Channel& channel);  // keyed by "_<nanoseconds>"

void PushTyping(Game& game, const Channel& channel, Int writer);  // shows the typing indicator

void Announce(Game& game, const Guild& guild, Int player, const char* what);  // posts an event such as "PlayerJoined"

}  // namespace Server
