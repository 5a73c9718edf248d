#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "engine/math/Vector2.h"
#include "framework/core/IEventData.h"
#include "parts/dormant/homeroll/model/HomeMove.h"

// The steps of a roll. The moves are copies, and null if the server sent none.

namespace Parts {

struct HomeRollEventData : IEventData {
  enum class ActionType { None = 0, Start = 1, Error = 2 };

  explicit HomeRollEventData(ActionType action) : Action(action) {}
  const ActionType Action;
};

// The answer has arrived; the pots do not show it yet.
struct HomeRollPreviewResultEventData : IEventData {
  HomeRollPreviewResultEventData(std::shared_ptr<const HomeMove> move, std::int32_t multiplier)
      : Move(std::move(move)), Multiplier(multiplier) {}
  const std::shared_ptr<const HomeMove> Move;
  const std::int32_t Multiplier;
};

// The pots have shown the result; its reward can be presented.
struct HomeRollResultEventData : IEventData {
  HomeRollResultEventData(std::shared_ptr<const HomeMove> move, std::int32_t multiplier)
      : Move(std::move(move)), Multiplier(multiplier) {}
  const std::shared_ptr<const HomeMove> Move;
  const std::int32_t Multiplier;
};

// The reward has been presented; the counters may change.
struct HomeRollRewardPresented : IEventData {
  explicit HomeRollRewardPresented(std::shared_ptr<const HomeMove> move,
                                   std::optional<Vector2> animationStartPosition = {})
      : Move(std::move(move)), AnimationStartPosition(animationStartPosition) {}
  const std::shared_ptr<const HomeMove> Move;
  const std::optional<Vector2> AnimationStartPosition;  // the screen position that winnings fly from
};

}  // namespace Parts
