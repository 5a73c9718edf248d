#pragma once

#include <set>
#include <unordered_map>
#include <vector>

#include "server/Options.h"
#include "server/base/Random.h"
#include "server/base/Time.h"
#include "server/game/Feature.h"
#include "server/game/Request.h"
#include "server/game/Statics.h"
#include "server/game/World.h"

namespace Server {

// The players who are connected now.
class IPlayerConnections {
 public:
  virtual bool IsOnline(Int player) const = 0;
  virtual std::vector<Int> OnlinePlayers() const = 0;
  virtual void Push(Int player, const Json& changes) = 0;  // nothing happens when the player is away

 protected:
  ~IPlayerConnections() = default;
};

// What every room works with: the world, its configuration, time, chance, and those who are there.
class Game {
 public:
  Game(const Server::Options& options, IPlayerConnections& connections);
  void Start(const Json& saved);  // null: with a new world

  const Server::Options& Options;
  const Server::Statics Statics;
  Server::World World;
  Server::Random Random;

  std::string Address;  // of this server's HTTP side, without a slash at the end

  Int Now() const;  // Unix seconds
  Int Stamp();      // Unix nanoseconds, never the same twice
  Int NewId() { return World.NextId++; }
  Json& Notes(const char* feature) { return World.Notes[feature]; }

  Player* FindPlayer(Int id);
  Player* FindByToken(std::string_view token);
  void AddToken(Player& player, std::string_view token);
  Guild* FindGuild(Int id);
  Player& PlayerOf(Int id);  // these two refuse the request when there is none
  Guild& GuildOf(Int id);
  Guild& GuildOf(const Player& player);

  bool IsOnline(Int player) const { return _connections.IsOnline(player); }
  std::vector<Int> OnlinePlayers() const { return _connections.OnlinePlayers(); }
  void Push(Int player, const Json& changes) { _connections.Push(player, changes); }
  void Push(const std::vector<Int>& players, const Json& changes, Int except = 0);

  // Somebody else's own members changed: they are told at the end of this request.
  void MarkChanged(Int player) { ChangedPlayers.insert(player); }
  std::set<Int> ChangedPlayers;

  std::map<Int, std::set<Int>> Observers;  // battle, players of other guilds who have its screen open
  // Of each guild that has company: when somebody talks again, and who was last told to be present.
  std::map<Int, Int> NextBotChatAt;
  std::map<Int, std::vector<Int>> SentOnlineMembers;

 private:
  IPlayerConnections& _connections;
  std::unordered_map<std::string, Int> _logins;  // token's digest, player
  Int _lastStamp = 0;
};

}  // namespace Server
