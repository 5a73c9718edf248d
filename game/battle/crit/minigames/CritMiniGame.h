#pragma once

#include "framework/ui/switches/MultiSwitch.h"
#include "game/battle/crit/minigames/BallViews.h"
#include "game/battle/crit/minigames/CritViewSettings.h"
#include "game/battle/crit/minigames/FixedSteps.h"
#include "game/battle/crit/panels/CritAttackPanelBase.h"

namespace Halvik {
class TextSetter;
}

namespace Zemlo {

class UserAvatar;

// The base of the critical hits in which the player has to bring something past the opponents.
class CritMiniGame : public CritAttackPanelBase {
 protected:
  void OnSetup(const CritAttackConfig& config) override;

  // Whether the thing that moves has come to a place, which may be null.
  bool Reaches(const SceneObject* place) const;
  // Does nothing if the object cannot take the ball.
  static void GiveBallTo(const SceneObject& taker, bool instant = false);

  Ref<MultiSwitch> ResultSwitch;  // takes the state of the game
  Ref<SceneObject> MoveTarget;    // what the player moves
  Ref<UserAvatar> Avatar;
  Ref<CritViewSettings> ViewSettings;
  Ref<BallRollingView> BallRolling;
  FixedSteps Steps;

 private:
  friend struct CritMiniGameType;

  Ref<TextSetter> _playerName;
};

}  // namespace Zemlo
