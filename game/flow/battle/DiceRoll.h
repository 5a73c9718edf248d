#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>

namespace Zemlo {

class BattleMove;

// One roll of the dice. The request, the roll button and the dice share it, so that news of an earlier roll never
// reaches a later one.
struct DiceRoll {
  static constexpr std::size_t DiceCount = 3;

  std::optional<std::int64_t> BattleId;
  std::optional<std::int32_t> LineIndex;
  // The live data's move. Null until the server has answered, which may be after the player has left the screen.
  std::shared_ptr<BattleMove> Move;
  bool IsResultSeen = false;
  bool AwaitsPopup = false;  // the dice rest, and a popup of the result is open or about to open
};

}  // namespace Zemlo
