#pragma once

#include <cstdint>
#include <string>

#include "framework/data/Array.h"

namespace Zemlo {

// A roll multiplier and the minimum energy needed to select it, e.g. [5,50].
class RollMultiplierRequiredEnergySetting : public Bridge {
 public:
  std::int32_t Multiplier = 0;
  std::int32_t RequiredEnergy = 0;
  std::int32_t Index = 0;

  void SetIndex(std::int32_t index) { Index = index; }
};

class RollMultiplierRequiredEnergySettings : public Array<RollMultiplierRequiredEnergySetting> {};

// The multipliers available in one tournament type.
class RollMultiplierRequiredEnergySettingTournament : public Bridge {
 public:
  Primitive<std::string> Type;
  std::shared_ptr<Array<RollMultiplierRequiredEnergySetting>> Values;
  std::int32_t Index = 0;

  void SetIndex(std::int32_t index) { Index = index; }
};

class RollMultiplierRequiredEnergySettingsTournament : public Array<RollMultiplierRequiredEnergySettingTournament> {};

}  // namespace Zemlo
