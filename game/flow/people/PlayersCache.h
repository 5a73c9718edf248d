#pragma once

#include <cstdint>
#include <string>

namespace Zemlo {

class Game;
class Root;

// What is known of any player, wherever it stands: his own record, the members of known guilds, the other players. The
// first of these that knows him answers, also when it lacks the value.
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

}  // namespace Zemlo
