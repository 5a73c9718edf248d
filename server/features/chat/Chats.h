#pragma once

#include "server/game/Game.h"

namespace Server {

// A place where people write: a guild's own chat, one between two guilds, or one between two players.
struct Channel {
  enum class Kind { Guild, Guilds, Private } Kind;
  Int One = 0, Other = 0;  // guilds or players; the asker's own side first

  std::string Key() const;  // the same from both sides
  std::vector<Int> Listeners(Game& game) const;
};

// Stores the message and tells everybody who listens but the writer. Returns what the writer's answer must carry.
Json PostMessage(Game& game, const Channel& channel, Int writer, Json entry);
Json& Messages(Game& game, const Channel& channel);  // "_<nanoseconds>": message

void PushTyping(Game& game, const Channel& channel, Int writer);  // "... is writing"

void Announce(Game& game, const Guild& guild, Int player, const char* what);  // "PlayerJoined" and the like

}  // namespace Server
