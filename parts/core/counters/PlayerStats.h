#pragma once

#include <cstdint>
#include <string_view>

#include "framework/data/updates/NumericalDiff.h"
#include "framework/data/updates/UpdatesProcessorBase.h"

// The player's counters on the screen must not move before the animation that explains why. So each change is numbered
// by its update; a view that will show it raises a delay event with that number, and an execute event once its
// animation has reached the counter. A counter shows the model's value without what its processor holds back.

namespace Parts {

template <class TStat>
struct StatUpdated : IDataUpdate<NumericalDiff> {
  StatUpdated(std::int64_t diff, std::int32_t updateNumber) : IDataUpdate({diff}, updateNumber) {}
};
template <class TStat>
struct StatDelay : IDataDelay<NumericalDiff> {
  // The substitute shows at once, in the place of the change.
  explicit StatDelay(std::int32_t updateNumber, NumericalDiff substituteDiff = {})
      : IDataDelay({updateNumber}, substituteDiff) {}
};
template <class TStat>
struct StatExecute : IDataExecute {
  explicit StatExecute(std::int32_t updateNumber, std::optional<Vector2> animationStart = {})
      : IDataExecute({updateNumber}, animationStart) {}
  explicit StatExecute(std::vector<std::int32_t> updateNumbers, std::optional<Vector2> animationStart = {})
      : IDataExecute(std::move(updateNumbers), animationStart) {}
};

class IPlayerUpdateProcessor {
 public:
  virtual ~IPlayerUpdateProcessor() = default;
  virtual std::int64_t GetDelayedValue() const = 0;
  virtual IWeakObservable<StateUpdate<NumericalDiff>>& OnStateUpdatedEvent() = 0;
};

template <class TStat>
class PlayerStateUpdatesProcessor
    : public UpdatesProcessorBase<NumericalDiff, StatUpdated<TStat>, StatDelay<TStat>, StatExecute<TStat>>,
      public IPlayerUpdateProcessor {
  using Base = UpdatesProcessorBase<NumericalDiff, StatUpdated<TStat>, StatDelay<TStat>, StatExecute<TStat>>;

 public:
  explicit PlayerStateUpdatesProcessor(const std::shared_ptr<ILogger>& logger)
      : Base(logger->GetWrapper(TStat::Tag)->GetWrapper("PLAYER")) {}

  std::int64_t GetDelayedValue() const override {
    NumericalDiff sum;
    for (const NumericalDiff& diff : this->DelayedUpdates()) sum = sum.Merge(diff);
    return sum.Value;
  }
  IWeakObservable<StateUpdate<NumericalDiff>>& OnStateUpdatedEvent() override { return Base::OnStateUpdatedEvent(); }
};

struct EnergyStat {
  static constexpr std::string_view Tag = "ENERGY";
};
struct GemsStat {
  static constexpr std::string_view Tag = "GEMS";
};
struct ShieldsStat {
  static constexpr std::string_view Tag = "SHIELDS";
};
struct XpStat {
  static constexpr std::string_view Tag = "XP";
};

using PlayerEnergyUpdatedEventData = StatUpdated<EnergyStat>;
using PlayerGemsUpdatedEventData = StatUpdated<GemsStat>;
using PlayerShieldsUpdatedEventData = StatUpdated<ShieldsStat>;
using PlayerXpUpdatedEventData = StatUpdated<XpStat>;

using EnergyUpdateDelay = StatDelay<EnergyStat>;
using GemsUpdateDelay = StatDelay<GemsStat>;
using ShieldsUpdateDelay = StatDelay<ShieldsStat>;
using XpUpdateDelay = StatDelay<XpStat>;

using EnergyUpdateExecute = StatExecute<EnergyStat>;
using GemsUpdateExecute = StatExecute<GemsStat>;
using ShieldsUpdateExecute = StatExecute<ShieldsStat>;
using XpUpdateExecute = StatExecute<XpStat>;

using PlayerEnergyUpdatesProcessor = PlayerStateUpdatesProcessor<EnergyStat>;
using PlayerGemsUpdatesProcessor = PlayerStateUpdatesProcessor<GemsStat>;
using PlayerShieldsUpdatesProcessor = PlayerStateUpdatesProcessor<ShieldsStat>;
using PlayerXpUpdatesProcessor = PlayerStateUpdatesProcessor<XpStat>;

extern template class PlayerStateUpdatesProcessor<EnergyStat>;
extern template class PlayerStateUpdatesProcessor<GemsStat>;
extern template class PlayerStateUpdatesProcessor<ShieldsStat>;
extern template class PlayerStateUpdatesProcessor<XpStat>;

}  // namespace Parts
