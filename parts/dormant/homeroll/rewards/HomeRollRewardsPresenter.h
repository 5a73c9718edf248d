#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Promise.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "engine/scene/Sequence.h"
#include "framework/core/IEventListener.h"
#include "parts/dormant/homeroll/HomeRollEvents.h"

namespace Parts {

// Presents the reward of one kind of result.
class HomeRollRewardVisualizer : public Component {
 public:
  virtual HomeRollResult Result() const = 0;
  // Resolves when the reward has been presented, with the screen position that winnings fly from. Never rejected.
  virtual Promise<std::optional<Vector2>> ShowReward(const HomeRollResultEventData& result) = 0;

 protected:
  void ShowFor(float seconds);  // shows its own object
  void OnDisable() override;

 private:
  Sequence HideAfter(float seconds);
  SequenceHandle _hiding;
};

// Presents the reward of a roll once the pots have shown its result, and then lets the counters change.
class HomeRollRewardsPresenter : public Component, public IEventListener<HomeRollResultEventData> {
 public:
  // Logs a warning and returns null if there is none.
  HomeRollRewardVisualizer* GetVisualizer(HomeRollResult type) const;
  static void FinishPresenting(const std::shared_ptr<const HomeMove>& move,
                               std::optional<Vector2> animationStartPosition);

  void OnEvent(HomeRollResultEventData& result) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct HomeRollRewardsPresenterType;

  std::vector<Ref<HomeRollRewardVisualizer>> _visualizers;
};

}  // namespace Parts
