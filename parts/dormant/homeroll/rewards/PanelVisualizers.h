#pragma once

#include <memory>

#include "framework/ui/base/TextSetter.h"
#include "parts/dormant/homeroll/panels/SabotagePanelConfig.h"
#include "parts/dormant/homeroll/rewards/ValueVisualizers.h"

namespace Halvik {
class GamePanelBase;
}

namespace Parts {

// Lets the player raid another player. Does not show itself.
class RaidVisualizer : public SimpleValueVisualizer {
 public:
  HomeRollResult Result() const override { return HomeRollResult::Raid; }
  Promise<std::optional<Vector2>> ShowReward(const HomeRollResultEventData& result) override;
};

// Lets the player sabotage another player, and then shows what that brought.
class SabotageVisualizer : public HomeRollRewardVisualizer {
 public:
  HomeRollResult Result() const override { return HomeRollResult::Sabotage; }
  Promise<std::optional<Vector2>> ShowReward(const HomeRollResultEventData& result) override;

 private:
  friend struct SabotageVisualizerType;

  void ShowStolen(const SabotageResult* result);

  Ref<TextSetter> _amount;
  float _hideAfterSeconds = 1;
};

// Lets the player send a gift on the host's panel "GiftSend".
class GiftVisualizer : public HomeRollRewardVisualizer {
 public:
  HomeRollResult Result() const override { return HomeRollResult::Gift; }
  Promise<std::optional<Vector2>> ShowReward(const HomeRollResultEventData& result) override;

 private:
  void OnPanelClosed(GamePanelBase& panel);
  void Finish();

  std::optional<Promise<std::optional<Vector2>>> _presented;  // while the panel is open
};

class FarmRobberyVisualizer : public HomeRollRewardVisualizer {
 public:
  HomeRollResult Result() const override { return HomeRollResult::FarmRobbery; }
  Promise<std::optional<Vector2>> ShowReward(const HomeRollResultEventData& result) override;
};

// Shows nothing: the order appears among the tables of the picky clients.
class PickyClientVisualizer : public HomeRollRewardVisualizer {
 public:
  HomeRollResult Result() const override { return HomeRollResult::PickyClient; }
  Promise<std::optional<Vector2>> ShowReward(const HomeRollResultEventData& result) override;
};

}  // namespace Parts
