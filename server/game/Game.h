#pragma once

#include <set>
#include <unordered_map>
#include <vector>

#include "server/Options.h"
#include "server/base/Dice.h"
#include "server/game/Request.h"
#include "server/game/Room.h"
#include "server/game/Statics.h"
#include "server/game/World.h"

namespace Server {

// The players who are connected now.
class IAudience {
 public:
  virtual bool IsHere(Int player) const = 0;
  virtual std::vector<Int> Here() const = 0;
  virtual void Tell(Int player, const Json& changes) = 0;  // nothing happens when the player is away

 protected:
  ~IAudience() = default;
};

// What every room works with: the world, its configuration, time, chance, and those who are there.
class Game {
 public:
  Game(const Server::Options& options, IAudience& audience);
  void Begin(const Json& saved);  // null: with a new world

  const Server::Options& Options;
  const Server::Statics Statics;
  Server::World World;
  Server::Dice Dice;

  std::string Address;  // of this server's HTTP side, without a slash at the end

  Int Now() const;  // Unix seconds
  Int Stamp();      // Unix nanoseconds, never the same twice
  Int NewId() { return World.NextId++; }
  Json& Notes(const char* room) { return World.Rooms[room]; }

  Player* FindPlayer(Int id);
  Player* FindByToken(std::string_view token);
  void AddToken(Player& player, std::string_view token);
  Guild* FindGuild(Int id);
  Player& PlayerOf(Int id);  // these two refuse the request when there is none
  Guild& GuildOf(Int id);
  Guild& GuildOf(const Player& player);

  bool IsHere(Int player) const { return _audience.IsHere(player); }
  std::vector<Int> Here() const { return _audience.Here(); }
  void Tell(Int player, const Json& changes) { _audience.Tell(player, changes); }
  void Tell(const std::vector<Int>& players, const Json& changes, Int except = 0);

  // Somebody else's own members changed: they are told at the end of this request.
  void Touch(Int player) { Touched.insert(player); }
  std::set<Int> Touched;

  std::map<Int, std::set<Int>> Observers;  // battle, players of other guilds who have its screen open
  // Of each guild that has company: when somebody talks again, and who was last told to be present.
  std::map<Int, Int> TalksAgain;
  std::map<Int, std::vector<Int>> Present;

 private:
  IAudience& _audience;
  std::unordered_map<std::string, Int> _logins;  // token's digest, player
  Int _lastStamp = 0;
};

}  // namespace Server
