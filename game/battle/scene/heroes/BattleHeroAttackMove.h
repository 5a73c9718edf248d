#pragma once

#include "engine/animation/Tween.h"
#include "game/battle/scene/heroes/IBattleHero.h"
#include "game/shell/binding/BattleProperties.h"

namespace Zemlo {

// In seconds.
struct BattleHeroAnimationSettings {
  float AttackToDuration = 0.5f;
  float AttackDuration = 0.26f;  // the stay at the target
  float AttackBackDuration = 0.3f;
};

// Plays an attack's MoveData: runs to the target, reports the blow there, and comes back.
class BattleHeroAttackMove : public Collectable {
 protected:
  void OnDestroy() override { EndMove(); }

  virtual Tween Move(SceneObject& target, Vector2 position, float seconds) = 0;
  // Converts a world position to the space in which Move moves.
  virtual Vector2 ConvertPosition(const SceneObject& target, Vector2 position) const = 0;

 private:
  friend struct BattleHeroAttackMoveType;

  void OnPropertyChanged(Ref<PropertyBase> property);
  void OnArrived(const std::shared_ptr<const MoveData>& move);
  void MoveBack(const MoveData& move);
  void EndMove();

  BattleHeroAnimationSettings _attackSettings;
  Ref<SceneObject> _moveTarget;
  Ref<SceneObject> _initialPositionTransform;

  Ref<PerformAttackProperty> _property;
  Tween _tween;
  Tween _localMoveTween;
  SequenceHandle _moveBack;
};

// Moves in the local space of the target's parent.
class BattleHeroAttackLocalMove : public BattleHeroAttackMove {
  Tween Move(SceneObject& target, Vector2 position, float seconds) override;
  Vector2 ConvertPosition(const SceneObject& target, Vector2 position) const override;
};

class BattleHeroAttackWorldMove : public BattleHeroAttackMove {
  Tween Move(SceneObject& target, Vector2 position, float seconds) override;
  Vector2 ConvertPosition(const SceneObject&, Vector2 position) const override { return position; }
};

}  // namespace Zemlo
