#pragma once

#include <set>
#include <unordered_map>
#include <vector>

#include "server/Options.h"
#include "server/base/Random.h"
#include "server/base/Time.h"
#include "server/game/Feature.h"
#include "server/game/Request.h"
#include "server/game/StaticData.h"
#include "server/game/World.h"

namespace Server {

// Access to the connected players.
class IPlayerConnections {
 public:
  virtual bool IsOnline(Int player) const = 0;
  virtual std::vector<Int> OnlinePlayers() const = 0;
  virtual void Push(Int player, const Json& changes) = 0;  // does nothing if the player is offline

 protected:
  ~IPlayerConnections() = default;
};

// The context shared by all features: world, static data, clock, random numbers and connected players.
class Game {
 public:
  Game(const Server::Options& options, IPlayerConnections& connections);
  void Start(std::optional<Server::World> saved);  // generates a new world if `saved` is unset

  const Server::Options& Options;
  const Server::StaticData StaticData;
  Server::World World;
  Server::Random Random;

  std::string Address;  // base URL of the HTTP routes, without a trailing slash

  Int Now() const;      // Unix seconds
  Int NextTimestamp();  // Unix nanoseconds, strictly increasing
  Int NewId() { return World.NextId++; }

  Player* FindPlayer(Int id);
  Player* FindByToken(std::string_view token);
  void AddToken(Player& player, std::string_view token);
  Guild* FindGuild(Int id);
  Player& PlayerOf(Int id);  // PlayerOf and GuildOf throw Refusal if there is no match
  Guild& GuildOf(Int id);
  Guild& GuildOf(const Player& player);

  bool IsOnline(Int player) const { return _connections.IsOnline(player); }
  std::vector<Int> OnlinePlayers() const { return _connections.OnlinePlayers(); }
  void Push(Int player, const Json& changes) { _connections.Push(player, changes); }
  void Push(const std::vector<Int>& players, const Json& changes, Int except = 0);
  // Pushes what has just begun or ended. A client's clock can be a second late, so it is told the time too.
  void PushWithTime(Int player, Json changes);

  // Call after changing another player's live data. The difference is pushed at the end of the request or tick.
  void MarkChanged(Int player) { ChangedPlayers.insert(player); }
  std::set<Int> ChangedPlayers;

  std::map<Int, std::set<Int>> Observers;  // by battle id: players from other guilds who are watching
  std::map<Int, Int> NextBotAttackAt;      // by battle id, Unix nanoseconds
  std::map<Int, Int> NextBotChatAt;        // by guild id
  // By player id: the list of online players that was last sent.
  std::map<Int, std::set<Int>> SentOnlinePlayers;

 private:
  IPlayerConnections& _connections;
  std::unordered_map<std::string, Int> _logins;  // player id by token digest
  Int _lastTimestamp = 0;
};

}  // namespace Server
