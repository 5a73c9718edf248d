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

// The battle that the player's guild fights now, and the player's rolls in it.
class RollController : public PartControllerBase {
 public:
  struct Place {
    std::shared_ptr<Zemlo::Battle> Battle;
    std::int32_t Line = 0;
    std::int64_t LineEnd = 0;  // server time

    BattleActions& Actions() const;
  };
  // None between two battles.
  std::optional<Place> Current() const;

  // How many rolls in one; there must be some energy left for the higher ones.
  std::int32_t Multiplier() const;
  void ChooseNextMultiplier();

  // What the player is not to see before the dice have landed. He pays at once.
  struct Outcome {
    std::shared_ptr<BattleMove> Move;
    std::int32_t UpdateNumber = 0;
    std::int64_t EnergyPaid = 0;
  };
  // None when it failed.
  using OnRolled = std::function<void(const std::optional<Outcome>& outcome)>;
  // False when it cannot be tried; why, the player is told.
  bool Roll(OnRolled onRolled);

 private:
  std::vector<std::int32_t> Multipliers() const;  // that his energy allows, the lowest first
  bool Refuse(std::string_view reason) const;     // with the tag of a text

  std::int32_t _multiplier = 1;
};

}  // namespace Wavecrest
