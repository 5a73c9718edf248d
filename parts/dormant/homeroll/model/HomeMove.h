#pragma once

#include <cstdint>
#include <memory>

#include "framework/data/Array.h"

namespace Parts {

// The result of a home roll, and the symbol that a pot shows.
enum class HomeRollResult {
  Unknown = 0,
  SoftCurrency = 1,
  Sabotage = 3,
  PickyClient = 4,
  Attack = 5,
  Shield = 6,
  Energy = 7,
  Gift = 8,
  FarmRobbery = 9,
  Raid = 10,
};

// The answer to a roll.
class HomeMove : public Bridge {
 public:
  HomeRollResult Type = HomeRollResult::Unknown;
  std::shared_ptr<Array<HomeRollResult>> Slots;
  std::int32_t Value = 0;  // what an attack, a shield or an energy result brings

  // The controller clears the live move before each roll.
  bool IsEmpty() const { return Type == HomeRollResult::Unknown && (!Slots || Slots->Value().empty()); }
};

}  // namespace Parts
