#include "game/battle/scene/heroes/BattleHeroPositioner.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "framework/realm/WorldFollowers.h"

namespace Zemlo {

TYPE(BattleHeroPositioner, Component) {
  Field("_moveDuration", &BattleHeroPositioner::_moveDuration);
  Field("_follow", &BattleHeroPositioner::_follow).Optional();
}

namespace {
constexpr float Nearby = 0.01f;  // canvas units; covers rounding
}

void BattleHeroPositioner::Setup(SceneObject& place, bool animate) {
  if (_follow) _follow->SetTarget(&place);
  const Vector2 position = place.Rect().LocalPosition();
  // Every score of the line places all heroes again. Those on their way to the same place keep running.
  if (animate && _move && position == _destination) return;
  _move.Kill();
  _destination = position;
  if (!animate) {
    Host().Rect().SetLocalPosition(position);
  } else if ((Host().Rect().LocalPosition() - position).Length() > Nearby) {
    _move = Tween::LocalPosition(Host(), position, _moveDuration);
  }
}

}  // namespace Zemlo
