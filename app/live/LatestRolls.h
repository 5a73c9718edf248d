#pragma once

#include <array>
#include <deque>
#include <string>

#include "framework/core/IEventListener.h"
#include "framework/ui/base/TextSetter.h"
#include "game/flow/battle/BattleEvents.h"

namespace Halvik {
class Slots;
}

namespace Wavecrest {

// One roll: who, and what it was worth.
class RollRow : public Component {
 public:
  void Show(const std::string& name, std::int64_t points, bool isMine);

 private:
  friend struct RollRowType;
  Ref<Label> _name;
  Ref<TextSetter> _points;
  Ref<SceneObject> _mine;
};

// What both guilds have rolled lately, the newest on top.
class LatestRolls : public Component,
                    public IEventListener<BattleActionEventData>,
                    public IEventListener<DiceRollEventData>,
                    public IEventListener<DiceAnimationFinishedEventData> {
 public:
  void OnEvent(BattleActionEventData& action) override;
  void OnEvent(DiceRollEventData& roll) override;
  void OnEvent(DiceAnimationFinishedEventData& finished) override;

 protected:
  void Awake() override;

 private:
  friend struct LatestRollsType;
  struct Roll {
    std::string Name;
    std::int64_t Points = 0;
    bool IsMine = false;
  };
  using Rolls = std::deque<Roll>;

  void Take(const BattleData::Fighters& fighters, std::size_t side);
  void Show();

  Ref<SceneObject> _none;          // shown while nobody has rolled
  std::vector<Ref<Slots>> _lists;  // the left guild's, then the right one's

  std::int64_t _battleId = 0;
  std::array<Rolls, 2> _rolls;
  bool _isHeld = false;  // until the player's dice have landed
};

}  // namespace Wavecrest
