#pragma once

#include <optional>

#include "parts/core/counters/HeldUpdate.h"
#include "parts/core/counters/PlayerStats.h"
#include "parts/core/items/IItemConfig.h"

namespace Zemlo {

// The energy, experience and gems that one update has granted. Their counters show them when they are released:
//
//   gameplay->PlayerActions->ClaimDailyRewards([this](RequestOutcome outcome) {
//     if (outcome) _held = HeldRewards(*outcome.Answer);
//   });
//   ...
//   _held.Release(_reward->Rect().WorldPosition());
//
// If the update also raised the player's level, the level-up panel releases the energy and the gems.
class HeldRewards {
 public:
  HeldRewards() = default;
  explicit HeldRewards(ServerAnswer answer) : _energy(answer), _xp(answer), _gems(answer) {}
  // For pushed data; see HeldUpdate.
  explicit HeldRewards(const Bridge& data) : _energy(data), _xp(data), _gems(data) {}
  // For pushed rewards. Those that have no counter hold back nothing, because the player's latest update is an earlier
  // one, which another view may hold.
  static HeldRewards Pushed(const ItemConfigs& rewards);
  HeldRewards(HeldRewards&&) = default;
  HeldRewards& operator=(HeldRewards&&) = default;
  ~HeldRewards() { Release(); }

  // The rewards fly from the given screen positions.
  void Release(std::optional<Vector2> energyStart, std::optional<Vector2> xpStart, std::optional<Vector2> gemsStart);
  void Release(std::optional<Vector2> animationStart = {}) { Release(animationStart, animationStart, animationStart); }

 private:
  HeldUpdate<EnergyUpdateDelay, EnergyUpdateExecute> _energy;
  HeldUpdate<XpUpdateDelay, XpUpdateExecute> _xp;
  HeldUpdate<GemsUpdateDelay, GemsUpdateExecute> _gems;
};

}  // namespace Zemlo
