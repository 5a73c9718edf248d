#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "parts/core/controller/PartController.h"

namespace Zemlo {
class Battle;
class BattleActions;
class BattleMove;
}  // namespace Zemlo

namespace Wavecrest {

// Finds the current battle of the player's guild and rolls the dice in it.
class RollController : public PartControllerBase {
 public:
  struct Place {
    std::shared_ptr<Zemlo::Battle> Battle;
    std::int32_t Line = 0;
    std::int64_t LineEnd = 0;  // server time

    BattleActions& Actions() const;
  };
  // Returns nullopt between battles.
  std::optional<Place> Current() const;

  // The roll multiplier. Higher values require a minimum amount of energy.
  std::int32_t Multiplier() const;
  void ChooseNextMultiplier();

  // The result of a roll, to be shown once the dice land. The energy cost is shown immediately.
  struct Outcome {
    std::shared_ptr<BattleMove> Move;
    ServerAnswer Answer;
    std::int64_t EnergyPaid = 0;
  };
  // Receives nullopt if the roll failed.
  using OnRolled = std::function<void(const std::optional<Outcome>& outcome)>;
  // Returns false and shows the reason to the player if rolling is not possible.
  bool Roll(OnRolled onRolled);

 private:
  std::vector<std::int32_t> Multipliers() const;  // allowed by the current energy, ascending
  bool Refuse(std::string_view reason) const;     // `reason` is a translation tag

  std::int32_t _multiplier = 1;
};

}  // namespace Wavecrest
