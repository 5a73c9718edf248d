#pragma once

#include "server/game/Game.h"

namespace Server {

inline constexpr std::size_t ChatPageSize = 50;  // messages per request; clients hold at least the newest page

// A chat channel.
struct Channel {
  enum class Kind {
    Guild,
    Guilds,      // between two guilds that meet in a season battle
    Private,     // between two players
    Cards,       // a guild's card requests
    Tournament,  // between two guilds that meet in a tournament
    Boss,        // everybody who fights one boss
    National     // all players of one country
  } Kind = Kind::Guild;
  // One is the caller's side: a guild or a player. The last two kinds have only a number: the battle or the team.
  Int One = 0, Other = 0;

  std::string Key() const;  // identical for both sides
  std::vector<Int> Listeners(Game& game) const;
  bool HasTwoGuilds() const { return Kind == Kind::Guilds || Kind == Kind::Tournament; }
  Channel FromOtherSide() const { return {Kind, Other, One}; }

  SAVED_FIELDS(Channel, Kind, One, Other)
};

// A channel is stored with its participant (a guild or a player) that has the lower id, or with the world.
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

void UnpinChat(Game& game, Guild& guild);
bool HasBlocked(const Player& player, Int other);  // in private chat

// The key of a country's chat: the codes of its two letters, such as 8076 for PL. 0 without a country.
Int ChatOfCountry(const std::string& country);
Int NationalTeamOf(const Game& game, const Player& player);  // the chat of the country for which the player plays

Json& Messages(Game& game, const Channel& channel);  // keyed by "_<nanoseconds>"
// A stored message as the channel's side One sees it.
Json MessageView(const Channel& channel, Json entry);
// Adds the profile of the message's writer if the channel's players come from everywhere.
void AddWriter(Game& game, const Channel& channel, const Json& entry, Json& answer);

// Stores a message and pushes it to all listeners except the writer. Returns the changes for the writer's answer.
Json PostMessage(Game& game, const Channel& channel, Int writer, Json entry);
// Pushes a changed message to all listeners but one. Returns the changes for that player's answer.
Json PublishMessage(Game& game, const Channel& channel, const std::string& key, Int except);
// Adds or removes a player's like, and publishes the message.
Json LikeMessage(Game& game, const Channel& channel, const std::string& key, Int player, bool likes);

void PushTyping(Game& game, const Channel& channel, Int writer);  // shows the typing indicator

Json PostGuildEvent(Game& game, const Guild& guild, Int player,
                    const char* what);  // posts an event such as "PlayerJoined"

}  // namespace Server
