/*
 * Defines, for energy, gems, shields and XP, the event types and the processor that handles them.
 * All four carry a NumericalDiff and an update number, so what tells them apart is their C++ type,
 * which PlayerStateUpdatesProcessor receives as template arguments. Delays and executes refer to
 * an update by its number, and the diffs being held back can be read as one total through
 * GetDelayedValue. IPlayerUpdateProcessor hides the template arguments, so that different counters
 * can be used through one interface.
 */
#pragma once

#include <cstdint>

#include "framework/data/updates/NumericalDiff.h"
#include "framework/data/updates/UpdatesProcessorBase.h"
#include "parts/core/counters/DataUpdateEvents.h"

// Each player counter has an update event, a delay event, an execute event and a processor that combines them.

namespace Parts {

struct PlayerStatUpdatedEventData : IDataUpdate<NumericalDiff> {
  // The braces build a NumericalDiff from the raw number, so derived events can inherit this
  // constructor and be made from a plain integer.
  PlayerStatUpdatedEventData(std::int64_t diff, std::int32_t updateNumber) : IDataUpdate({diff}, updateNumber) {}
};

class IPlayerUpdateProcessor {
 public:
  virtual ~IPlayerUpdateProcessor() = default;
  virtual std::int64_t GetDelayedValue() const = 0;
  virtual IWeakObservable<StateUpdate<NumericalDiff>>& OnStateUpdatedEvent() = 0;
};

template <class TUpdate, class TDelay, class TExecute>
class PlayerStateUpdatesProcessor : public UpdatesProcessorBase<NumericalDiff, TUpdate, TDelay, TExecute>,
                                    public IPlayerUpdateProcessor {
  using Base = UpdatesProcessorBase<NumericalDiff, TUpdate, TDelay, TExecute>;

 public:
  std::int64_t GetDelayedValue() const override {
    NumericalDiff sum;
    // DelayedUpdates comes from a base that depends on template parameters, so without this-> the
    // compiler would not look for it there. With nothing delayed, the loop is skipped and the
    // value of a default NumericalDiff is returned.
    for (const NumericalDiff& diff : this->DelayedUpdates()) sum = sum.Merge(diff);
    return sum.Value;
  }
  // The qualified call is required: without Base:: the method would call itself without end.
  IWeakObservable<StateUpdate<NumericalDiff>>& OnStateUpdatedEvent() override { return Base::OnStateUpdatedEvent(); }

 protected:
  explicit PlayerStateUpdatesProcessor(const std::shared_ptr<ILogger>& logger) : Base(logger->GetWrapper("PLAYER")) {}
};

struct PlayerEnergyUpdatedEventData : PlayerStatUpdatedEventData {
  using PlayerStatUpdatedEventData::PlayerStatUpdatedEventData;
};
struct EnergyUpdateDelay : DataUpdateDelayEventData<NumericalDiff> {
  // Unlike the other three delays, this one can carry a substitute diff. If the caller leaves it
  // out, a default NumericalDiff is passed.
  explicit EnergyUpdateDelay(std::int32_t updateNumber, NumericalDiff substituteDiff = {})
      : DataUpdateDelayEventData(updateNumber, {}, substituteDiff) {}
};
struct EnergyUpdateExecute : DataUpdateExecute {
  using DataUpdateExecute::DataUpdateExecute;
};
struct PlayerEnergyUpdatesProcessor
    : PlayerStateUpdatesProcessor<PlayerEnergyUpdatedEventData, EnergyUpdateDelay, EnergyUpdateExecute> {
  explicit PlayerEnergyUpdatesProcessor(const std::shared_ptr<ILogger>& logger);
};

struct PlayerGemsUpdatedEventData : PlayerStatUpdatedEventData {
  using PlayerStatUpdatedEventData::PlayerStatUpdatedEventData;
};
struct GemsUpdateDelay : DataUpdateDelayEventData<NumericalDiff> {
  explicit GemsUpdateDelay(std::int32_t updateNumber) : DataUpdateDelayEventData(updateNumber) {}
};
struct GemsUpdateExecute : DataUpdateExecute {
  using DataUpdateExecute::DataUpdateExecute;
};
struct PlayerGemsUpdatesProcessor
    : PlayerStateUpdatesProcessor<PlayerGemsUpdatedEventData, GemsUpdateDelay, GemsUpdateExecute> {
  explicit PlayerGemsUpdatesProcessor(const std::shared_ptr<ILogger>& logger);
};

struct PlayerShieldsUpdatedEventData : PlayerStatUpdatedEventData {
  using PlayerStatUpdatedEventData::PlayerStatUpdatedEventData;
};
struct ShieldsUpdateDelay : DataUpdateDelayEventData<NumericalDiff> {
  explicit ShieldsUpdateDelay(std::int32_t updateNumber) : DataUpdateDelayEventData(updateNumber) {}
};
struct ShieldsUpdateExecute : DataUpdateExecute {
  using DataUpdateExecute::DataUpdateExecute;
};
struct PlayerShieldsUpdatesProcessor
    : PlayerStateUpdatesProcessor<PlayerShieldsUpdatedEventData, ShieldsUpdateDelay, ShieldsUpdateExecute> {
  explicit PlayerShieldsUpdatesProcessor(const std::shared_ptr<ILogger>& logger);
};

struct PlayerXpUpdatedEventData : PlayerStatUpdatedEventData {
  using PlayerStatUpdatedEventData::PlayerStatUpdatedEventData;
};
struct XpUpdateDelay : DataUpdateDelayEventData<NumericalDiff> {
  explicit XpUpdateDelay(std::int32_t updateNumber) : DataUpdateDelayEventData(updateNumber) {}
};
struct XpUpdateExecute : DataUpdateExecute {
  using DataUpdateExecute::DataUpdateExecute;
};
struct PlayerXpUpdatesProcessor
    : PlayerStateUpdatesProcessor<PlayerXpUpdatedEventData, XpUpdateDelay, XpUpdateExecute> {
  explicit PlayerXpUpdatesProcessor(const std::shared_ptr<ILogger>& logger);
};

}  // namespace Parts
