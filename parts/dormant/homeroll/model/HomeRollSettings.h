#pragma once

#include <cstdint>

#include "framework/data/Array.h"
#include "framework/staticdata/LazyContainer.h"

namespace Parts {

// A multiplier, and the energy needed to step up to it, e.g. [5,50].
class HomeRollMultiplierRequiredEnergySetting : public Bridge {
 public:
  std::int32_t Multiplier = 0;
  std::int32_t RequiredEnergy = 0;
  std::int32_t Index = 0;

  void SetIndex(std::int32_t index) { Index = index; }
};

class HomeRollMultiplierRequiredEnergySettings : public Array<HomeRollMultiplierRequiredEnergySetting> {};

// The host adds these to its game settings.
class HomeRollStaticGameSettingsExtensions : public ILazyContainerExtension {
 public:
  LazyObject<HomeRollMultiplierRequiredEnergySettings> HomeRollMultiplierRequiredEnergy{
      *this, "home_roll_multiplier_req_energy"};
};

}  // namespace Parts
