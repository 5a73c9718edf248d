/*
 * Gives visualizers of a plain amount a shared ShowReward with two hooks: GetAmount supplies the
 * text and RewardsPosition the place that winnings fly from. A subclass that is content with both
 * defaults only has to name its Result().
 */
#pragma once

#include <cstdint>

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "parts/dormant/homeroll/rewards/HomeRollRewardsPresenter.h"

namespace Parts {

// Shows an amount for a moment.
class SimpleValueVisualizer : public HomeRollRewardVisualizer {
 public:
  Promise<std::optional<Vector2>> ShowReward(const HomeRollResultEventData& result) override;

 protected:
  virtual std::optional<Vector2> RewardsPosition() const;
  // Called only if there is both a text and a move, so an override can rely on the move.
  virtual std::int64_t GetAmount(const HomeMove& move) const { return move.Value; }

 private:
  friend struct SimpleValueVisualizerType;

  Ref<TextSetter> _amount;
  float _hideAfterSeconds = 1;
  Ref<SceneObject> _rewardPosition;  // defaults to its own object
};

class AttackVisualizer : public SimpleValueVisualizer {
 public:
  HomeRollResult Result() const override { return HomeRollResult::Attack; }
};

class EnergyVisualizer : public SimpleValueVisualizer {
 public:
  HomeRollResult Result() const override { return HomeRollResult::Energy; }
};

class ShieldVisualizer : public SimpleValueVisualizer {
 public:
  HomeRollResult Result() const override { return HomeRollResult::Shield; }
};

// Shows how much the player's soft currency has changed.
class SoftCurrencyVisualizer : public SimpleValueVisualizer {
 public:
  HomeRollResult Result() const override { return HomeRollResult::SoftCurrency; }
  // Sets the switch from the symbols first and then runs the base method.
  Promise<std::optional<Vector2>> ShowReward(const HomeRollResultEventData& result) override;

 protected:
  // Empty, so the promise resolves without a start position.
  std::optional<Vector2> RewardsPosition() const override { return {}; }
  std::int64_t GetAmount(const HomeMove& move) const override;

 private:
  friend struct SoftCurrencyVisualizerType;

  // Assigned anew by each ShowReward, so it does not carry over from an earlier roll.
  BoolMultiSwitchProperty _wasPickyClient;  // three picky clients, who paid at once
};

}  // namespace Parts
