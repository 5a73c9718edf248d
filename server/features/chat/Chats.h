#pragma once

#include "server/game/Game.h"

namespace Server {

// A guild chat, a chat between two guilds, or a private chat between two players.
struct Channel {
  enum class Kind { Guild, Guilds, Private } Kind = Kind::Guild;
  Int One = 0, Other = 0;  // guild or player ids; One is the caller's side

  std::string Key() const;  // identical for both sides
  std::vector<Int> Listeners(Game& game) const;

  SAVED_FIELDS(Channel, Kind, One, Other)
};

// A channel is stored with its participant (a guild or a player) that has the lower id.
struct ChatHistoryState {
  std::map<std::string, Json> Channels;  // by Channel::Key; the fields of a message depend on its type

  SAVED_FIELDS(ChatHistoryState, Channels)
};

struct PrivateChatSummary {
  Int Sender = 0, Receiver = 0, Time = 0;
  std::string Text;

  Json View() const { return {{"p1", Sender}, {"p2", Receiver}, {"m", Text}, {"d", Time}}; }

  SAVED_FIELDS(PrivateChatSummary, Sender, Receiver, Time, Text)
};

struct PrivateChatState {
  std::map<Int, PrivateChatSummary> Latest;  // by the other player's id
  std::set<Int> BlockedPlayers;

  SAVED_FIELDS(PrivateChatState, Latest, BlockedPlayers)
};

// Stores a message and pushes it to all listeners except the writer. Returns the changes for the writer's answer.
Json PostMessage(Game& game, const Channel& channel, Int writer, Json entry);
Json& Messages(Game& game, const Channel& channel);  // keyed by "_<nanoseconds>"

void PushTyping(Game& game, const Channel& channel, Int writer);  // shows the typing indicator

void Announce(Game& game, const Guild& guild, Int player, const char* what);  // posts an event such as "PlayerJoined"

}  // namespace Server
