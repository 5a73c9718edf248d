#pragma once

#include <optional>

#include "parts/core/counters/HeldUpdate.h"
#include "parts/core/counters/PlayerStats.h"

namespace Parts {

// The energy, experience and gems that one update has granted. Their counters show them when they are released:
//
//   Play().PlayerActions->ClaimDailyRewards(..., [this](ServerAnswer answer) { _held = HeldRewards(answer); });
//   ...
//   _held.Release(_reward->Rect().WorldPosition());
struct HeldRewards {
  HeldRewards() = default;
  explicit HeldRewards(ServerAnswer answer) : Energy(answer), Xp(answer), Gems(answer) {}
  // For pushed data; see HeldUpdate.
  explicit HeldRewards(const Bridge& data) : Energy(data), Xp(data), Gems(data) {}

  bool IsHeld() const { return Energy.IsHeld() || Xp.IsHeld() || Gems.IsHeld(); }
  void Release(std::optional<Vector2> animationStart = {}) {
    Energy.Release(animationStart);
    Xp.Release(animationStart);
    Gems.Release(animationStart);
  }

  HeldUpdate<EnergyUpdateDelay, EnergyUpdateExecute> Energy;
  HeldUpdate<XpUpdateDelay, XpUpdateExecute> Xp;
  HeldUpdate<GemsUpdateDelay, GemsUpdateExecute> Gems;
};

}  // namespace Parts
