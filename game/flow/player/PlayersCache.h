#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace Zemlo {

class Game;
class PlayerInfo;
class Root;

// Looks up a player in the logged-in player's record, then in known guilds, then in PlayersInfo. The first record found
// is used, even if it lacks the requested value.
class PlayersCache {
 public:
  explicit PlayersCache(Zemlo::Game& game) : _game(game) {}

  std::int32_t GetPlayerLevel(std::int64_t playerId) const;
  std::string GetPlayerName(std::int64_t playerId) const;
  std::int64_t GetPlayerGuildId(std::int64_t playerId) const;
  std::string GetPlayerCountryCode(std::int64_t playerId) const;
  bool HasPlayerActivePass(std::int64_t playerId, std::int64_t timestamp) const;

 private:
  template <class F>
  auto Query(std::int64_t playerId, F&& getter) const;

  Zemlo::Game& _game;
};

// Returns a player's public profile, or null if it has not been received.
std::shared_ptr<PlayerInfo> FindPlayerInfo(std::int64_t playerId);
std::string MyPlayerName();  // empty before the login

}  // namespace Zemlo
