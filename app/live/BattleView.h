#pragma once

#include <memory>

#include "framework/core/IEventListener.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/battle/BattleEvents.h"
#include "game/model/guilds/GuildBanner.h"

namespace Halvik {
class MultiSwitch;
class ProgressBarBase;
}  // namespace Halvik
namespace Parts {
class GenericAnimatedValue;
}

namespace Wavecrest {

// Shows the current battle of the player's guild: the guilds, the score and the time left on the line.
class BattleView : public Component,
                   public IEventListener<DiceRollEventData>,
                   public IEventListener<DiceAnimationFinishedEventData> {
 public:
  void OnEvent(DiceRollEventData& roll) override;
  void OnEvent(DiceAnimationFinishedEventData& finished) override;

 protected:
  void Awake() override;
  void OnEnable() override { Refresh(); }

 private:
  friend struct BattleViewType;

  void Refresh();

  // Index 0 is the left guild, index 1 the right.
  std::vector<Ref<Abstracts::GuildBanner>> _flags;
  std::vector<Ref<Label>> _names;
  std::vector<Ref<GenericAnimatedValue>> _scores;
  std::vector<Ref<TextSetter>> _linesWon;
  Ref<MultiSwitch> _mySide;  // 0: left, 1: right
  Ref<ProgressBarBase> _share;
  Ref<TextSetter> _line;
  Ref<GenericTimerBehaviour> _timer;
  Ref<SceneObject> _battle;
  Ref<SceneObject> _noBattle;

  bool _isHeld = false;  // updates wait until the player's dice land
  std::int64_t _battleId = 0;
  std::int64_t _lineEnd = 0;
};

}  // namespace Wavecrest
