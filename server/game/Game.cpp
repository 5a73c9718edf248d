/*
 * Implements the context that features share: the clock, lookups of players and guilds, login
 * tokens and pushes to clients. Start must run before tokens are looked up, because it fills the
 * login index from the world's players. The Find methods return null when nothing matches, while
 * the Of methods throw a Refusal that ends the request.
 */
#include "server/game/Game.h"

#include <chrono>

#include "server/base/Secrets.h"
#include "server/world/InitialWorld.h"

namespace Server {

namespace {

Int Nanoseconds(const Options& options) {
  // A clock given in the options replaces the system clock and must also count nanoseconds.
  if (options.Clock) return options.Clock();
  return std::chrono::nanoseconds(std::chrono::system_clock::now().time_since_epoch()).count();
}

}  // namespace

Game::Game(const Server::Options& options, IPlayerConnections& connections)
    : Options(options),
      StaticData(options.Content, options.Settings),
      Random(options.Seed, "play"),
      _connections(connections) {}

void Game::Start(std::optional<Server::World> saved) {
  if (!saved) {
    World.Seed = Options.Seed;
    GenerateInitialWorld(*this);
  } else {
    World = std::move(*saved);
    // The current time goes into the seed, so that a restarted server does not begin with the same
    // inputs as the last run.
    Random = Server::Random(World.Seed, std::to_string(Now()));
  }
  // The index is not part of the world, so it is rebuilt from the digests stored with each player.
  for (const auto& [id, player] : World.Players)
    for (const auto& login : player.Logins) _logins[login] = id;
}

Player* Game::FindByToken(std::string_view token) {
  auto found = _logins.find(Digest(token));
  return found == _logins.end() ? nullptr : FindPlayer(found->second);
}

void Game::AddToken(Player& player, std::string_view token) {
  // Both places need the digest: FindByToken searches the index, and Start rebuilds it from
  // Logins. The token itself is not stored.
  player.Logins.push_back(Digest(token));
  _logins[player.Logins.back()] = player.Id;
}

Int Game::Now() const {
  return Nanoseconds(Options) / NanosecondsPerSecond;
}

Int Game::NextTimestamp() {
  // If the clock stands still or goes back, the last value plus one is used: after 100, a clock at
  // 90 gives 101 and a clock at 250 gives 250.
  return _lastTimestamp = std::max(_lastTimestamp + 1, Nanoseconds(Options));
}

Player* Game::FindPlayer(Int id) {
  auto found = World.Players.find(id);
  return found == World.Players.end() ? nullptr : &found->second;
}

Guild* Game::FindGuild(Int id) {
  auto found = World.Guilds.find(id);
  return found == World.Guilds.end() ? nullptr : &found->second;
}

Player& Game::PlayerOf(Int id) {
  if (auto player = FindPlayer(id)) return *player;
  throw Refusal("There is no such player");
}

Guild& Game::GuildOf(Int id) {
  if (auto guild = FindGuild(id)) return *guild;
  throw Refusal("There is no such guild");
}

Guild& Game::GuildOf(const Player& player) {
  if (auto guild = FindGuild(player.Guild)) return *guild;
  throw Refusal("{{SERVER-NO-GUILD}}");
}

void Game::PushWithTime(Int player, Json changes) {
  // `changes` is a copy, so the caller's object does not get the time.
  changes["ts"] = Now();
  Push(player, changes);
}

void Game::Push(const std::vector<Int>& players, const Json& changes, Int except) {
  for (Int player : players)
    if (player != except && IsOnline(player)) Push(player, changes);
}

}  // namespace Server
