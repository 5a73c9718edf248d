/*
 * Declares player counters that plug an update processor and a current value into
 * PlayerStatWithAnimation.
 */
#pragma once

#include "parts/view/counters/PlayerStatWithAnimation.h"

namespace Parts {
class IPlayer;
}

namespace Wavecrest {

class GemsCounter : public PlayerStatWithAnimation {
 protected:
  std::shared_ptr<IPlayerUpdateProcessor> CreateProcessor() override;
  std::int64_t GetValue() const override;
};

class ShieldsCounter : public PlayerStatWithAnimation {
 protected:
  std::shared_ptr<IPlayerUpdateProcessor> CreateProcessor() override;
  std::int64_t GetValue() const override;
};

// Shows the level and the progress to the next one.
class ExperienceCounter : public PlayerStatWithAnimation {
 protected:
  std::shared_ptr<IPlayerUpdateProcessor> CreateProcessor() override;
  std::int64_t GetValue() const override;
  // The amount can differ from GetValue during the animation; the level and the bar follow the
  // amount.
  void SetLabel(TextSetter* label, std::int64_t amount) override;

 private:
  friend struct ExperienceCounterType;
  // Optional: without a bar only the label changes.
  Ref<ProgressBarBase> _progress;
};

}  // namespace Wavecrest
