#pragma once

#include <optional>

#include "framework/core/IEventData.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/shell/binding/BattleProperties.h"

namespace Zemlo {

// Marks the hero who has the ball, and calls the ball.
class BattleHeroBall : public Collectable {
 public:
  struct SetBattleLocationBallMoveTarget : IEventData {
    explicit SetBattleLocationBallMoveTarget(Ref<SceneObject> target, std::optional<bool> instant = {})
        : BallMoveTarget(std::move(target)), Instant(instant) {}

    const Ref<SceneObject> BallMoveTarget;
    const std::optional<bool> Instant;  // by default only the first move is
  };

 private:
  friend struct BattleHeroBallType;

  void OnPropertyChanged(Ref<PropertyBase> property);

  Ref<MultiSwitch> _switch;
  Ref<SceneObject> _ballTarget;
};

}  // namespace Zemlo
