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

// One roll: the player's name and the points scored.
class RollRow : public Component {
 public:
  void Show(const std::string& name, std::int64_t points, bool isMine);

 private:
  friend struct RollRowType;
  Ref<Label> _name;
  Ref<TextSetter> _points;
  Ref<SceneObject> _mine;
};

// The recent rolls of both guilds, newest first.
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

  Ref<SceneObject> _none;          // shown while there are no rolls
  std::vector<Ref<Slots>> _lists;  // left guild, right guild

  std::int64_t _battleId = 0;
  std::array<Rolls, 2> _rolls;
  bool _isHeld = false;  // updates wait until the player's dice land
};

}  // namespace Wavecrest
