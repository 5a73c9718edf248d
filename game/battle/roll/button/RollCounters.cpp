#include "game/battle/roll/button/RollCounters.h"

#include "game/battle/roll/RaiseEvent.h"
#include "game/flow/GameServices.h"
#include "game/shell/contracts/services/ILevelUps.h"

namespace Zemlo {

namespace {

// Numbers the prices that are shown before an answer. The numbers of server updates are positive.
std::int32_t lastPriceUpdate = 0;

}  // namespace

void RollCounters::ShowPrice(std::int64_t energy) {
  Release();
  _price = energy;
  _priceUpdate = --lastPriceUpdate;
  RaiseEvent<EnergyUpdateDelay>(_priceUpdate, NumericalDiff{-energy});
}

// An update without a change that is released at once undoes the difference shown in its place.
void RollCounters::EndPrice() {
  const std::int32_t number = std::exchange(_priceUpdate, 0);
  if (number == 0) return;
  RaiseEvent<PlayerEnergyUpdatedEventData>(0, number);
  RaiseEvent<EnergyUpdateExecute>(number);
}

void RollCounters::Hold(ServerAnswer answer) {
  EndPrice();
  _energy = HeldUpdate<EnergyUpdateDelay, EnergyUpdateExecute>(answer, NumericalDiff{-_price});
  _gems = HeldUpdate<GemsUpdateDelay, GemsUpdateExecute>(answer);
  _shields = HeldUpdate<ShieldsUpdateDelay, ShieldsUpdateExecute>(answer);
  _xp = HeldUpdate<XpUpdateDelay, XpUpdateExecute>(answer);
}

void RollCounters::Release() {
  EndPrice();
  const auto* levelUps = FindService<ILevelUps>();
  if (levelUps != nullptr && _energy.IsHeld() && levelUps->Holds(*_energy.UpdateNumber())) {
    _energy.HandOver();
    _gems.HandOver();
  }
  _energy.Release();
  _gems.Release();
  _shields.Release();
  _xp.Release();
}

}  // namespace Zemlo
