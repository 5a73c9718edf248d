#pragma once

#include "parts/core/counters/HeldUpdate.h"
#include "parts/core/counters/PlayerDataUpdates.h"

// Lets views hold back changes of the soft currency, like those of the player's other counters. A host that shows the
// soft currency adds a PlayerSoftCurrencyUpdate to its PlayerDataHandler.

namespace Parts {

struct PlayerSoftCurrencyUpdatedEventData : PlayerStatUpdatedEventData {
  using PlayerStatUpdatedEventData::PlayerStatUpdatedEventData;
};
struct SoftCurrencyUpdateDelay : DataUpdateDelayEventData<NumericalDiff> {
  using DataUpdateDelayEventData::DataUpdateDelayEventData;
};
struct SoftCurrencyUpdateExecute : DataUpdateExecute {
  using DataUpdateExecute::DataUpdateExecute;
};

using HeldSoftCurrency = HeldUpdate<SoftCurrencyUpdateDelay, SoftCurrencyUpdateExecute>;

class PlayerSoftCurrencyUpdate : public PlayerStatUpdate<&IPlayer::SoftCurrency, PlayerSoftCurrencyUpdatedEventData> {};

struct PlayerSoftCurrencyUpdateProcessor
    : PlayerStateUpdatesProcessor<PlayerSoftCurrencyUpdatedEventData, SoftCurrencyUpdateDelay,
                                  SoftCurrencyUpdateExecute> {
  explicit PlayerSoftCurrencyUpdateProcessor(const std::shared_ptr<ILogger>& logger)
      : PlayerStateUpdatesProcessor(logger->GetWrapper("SOFT_CURRENCY")) {}
};

}  // namespace Parts
