#pragma once

#include <cstdint>
#include <optional>

#include "framework/data/Bridge.h"
#include "parts/core/contracts/BonusBarContracts.h"

// A critical roll starts a timing bar that the player must stop. The server decides the result.

namespace Zemlo {

// The initial state of the bar.
class CritGameInit : public Bridge, public ICritBonusBarInitData {
 public:
  float RangeMin = 0;  // stopping in [RangeMin, RangeMax] wins
  float RangeMax = 0;

  std::vector<IFieldSetting> FieldSettings() const override { return {{RangeMin, RangeMax}}; }
  // For a bouncing bar, the mirrored position also wins.
  bool IsWin(float ratio, bool bouncing) const { return IsInRange(ratio) || (bouncing && IsInRange(1 - ratio)); }

 private:
  bool IsInRange(float ratio) const { return RangeMin <= ratio && ratio <= RangeMax; }
};

// The result of stopping the bar.
class CritGame : public Bridge, public ICritBonusResultData {};

// The result of a critical attack.
class CritResult : public Bridge {
 public:
  std::int32_t Blocked = 0;
  std::int64_t OpponentId = 0;
  std::int64_t Score = 0;
  std::int64_t UncappedScore = 0;
  std::int32_t OpponentShieldsLeft = 0;
  std::int64_t Xp = 0;
  std::int64_t UncappedXp = 0;
  std::int64_t XpKill = 0;

  // Return nullopt if the value was not capped.
  std::optional<std::int64_t> GetUncappedScore() const { return Uncapped(UncappedScore, Score); }
  std::optional<std::int64_t> GetUncappedXp() const { return Uncapped(UncappedXp, Xp); }

 private:
  static std::optional<std::int64_t> Uncapped(std::int64_t uncapped, std::int64_t capped) {
    return uncapped == 0 || uncapped == capped ? std::nullopt : std::optional(uncapped);
  }
};

// The attacker and opponent ids, e.g. [12,34].
class CritAttack : public Bridge {
 public:
  std::int64_t AttackerId = 0;
  std::int64_t OpponentId = 0;
};

}  // namespace Zemlo
