#pragma once

#include <memory>

#include "parts/core/counters/PlayerStats.h"
#include "parts/view/counters/CounterWithAnimation.h"

namespace Halvik {
class ProgressBarBase;
}

namespace Parts {

// A counter for a player stat such as energy or soft currency.
class PlayerStatWithAnimation : public CounterWithAnimation {
 protected:
  virtual std::shared_ptr<IPlayerUpdateProcessor> CreateProcessor() = 0;

  std::int64_t GetDelayedValue() const override { return _updateProcessor->GetDelayedValue(); }
  void Start() override;

 private:
  void OnStateUpdated(StateUpdate<NumericalDiff>& update) { OnReleased(update.Diff.Value, update.AnimationStart); }

  std::shared_ptr<IPlayerUpdateProcessor> _updateProcessor;
};

// The energy counter, with its limit and a progress bar.
class EnergyStatWithAnimation : public PlayerStatWithAnimation {
 protected:
  std::shared_ptr<IPlayerUpdateProcessor> CreateProcessor() override;
  std::int64_t GetValue() const override;
  void SetLabel(TextSetter* label, std::int64_t amount) override;

 private:
  friend struct EnergyStatWithAnimationType;
  Ref<ProgressBarBase> _progress;
};

}  // namespace Parts
