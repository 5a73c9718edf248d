#pragma once

#include "framework/ui/switches/MultiSwitch.h"
#include "game/battle/scene/labels/BattleHeroFollower.h"
#include "game/flow/battle/BattleData.h"
#include "parts/view/widgets/GameViews.h"

namespace Engine {
class Label;
}
namespace Halvik {
class TextSetter;
}

namespace Zemlo {

// The label of a fighter: the name, the score and the rank on the line.
class BattlePlayerVisualization : public Component {
 public:
  // Hides the label if there is no fighter.
  void Setup(const std::optional<BattleData::Fighter>& fighter, bool initialSetup);
  void SetupFollower(Ref<SceneObject> target);
  std::int64_t FighterId() const { return _fighterId; }  // 0 without a fighter

 private:
  friend struct BattlePlayerVisualizationType;

  Ref<Label> _name;
  Ref<TextSetter> _score;
  Ref<Parts::GenericUserAvatar> _userAvatar;
  Ref<TextSetter> _place;
  Ref<MultiSwitch> _myHero;
  Ref<BattleHeroFollower> _follower;

  std::int64_t _fighterId = 0;
};

}  // namespace Zemlo
