#include "game/battle/scene/heroes/BattleHeroPositioner.h"

#include "framework/realm/WorldFollowers.h"

namespace Zemlo {

TYPE(BattleHeroPositioner, Component) {
  Field("_moveDuration", &BattleHeroPositioner::_moveDuration);
  Field("_follow", &BattleHeroPositioner::_follow).Optional();
}

void BattleHeroPositioner::Setup(SceneObject& place, bool animate) {
  _move.Finish();
  const Vector2 position = place.Rect().LocalPosition();
  if (animate) {
    _move = Tween::LocalPosition(Host(), position, _moveDuration);
  } else {
    Host().Rect().SetLocalPosition(position);
  }
  if (_follow) _follow->SetTarget(&place);
}

}  // namespace Zemlo
