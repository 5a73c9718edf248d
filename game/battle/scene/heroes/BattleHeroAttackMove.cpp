/*
 * Moves a hero through an attack in three steps: a tween to the target, a stay there, and a way
 * back. OnPropertyChanged starts the first, OnArrived reports the blow and schedules the return,
 * and MoveBack carries it out. EndMove closes whatever step is under way, both before a new attack
 * and on destruction. The two subclasses differ only in the space in which the way to the target
 * runs; the return is always local.
 */
#include "game/battle/scene/heroes/BattleHeroAttackMove.h"

#include "engine/base/Format.h"
#include "engine/base/TypeName.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

TYPE(BattleHeroAnimationSettings, void) {
  Field("_attackToDuration", &BattleHeroAnimationSettings::AttackToDuration);
  Field("_attackDuration", &BattleHeroAnimationSettings::AttackDuration);
  Field("_attackBackDuration", &BattleHeroAnimationSettings::AttackBackDuration);
}
TYPE(BattleHeroAttackMove, Collectable) {
  Field("_attackSettings", &BattleHeroAttackMove::_attackSettings);
  Field("_moveTarget", &BattleHeroAttackMove::_moveTarget);
  Field("_initialPositionTransform", &BattleHeroAttackMove::_initialPositionTransform);
  Handler("OnPropertyChanged", &BattleHeroAttackMove::OnPropertyChanged);
}
TYPE(BattleHeroAttackLocalMove, BattleHeroAttackMove) {}
TYPE(BattleHeroAttackWorldMove, BattleHeroAttackMove) {}

namespace {

std::shared_ptr<const MoveData> FindMove(const PerformAttackProperty& property) {
  // The first MoveData in the list wins; a property without a value, or without such an entry,
  // gives null.
  if (!property.Value()) return nullptr;
  for (const auto& data : property.Value()->Data) {
    if (auto move = std::dynamic_pointer_cast<const MoveData>(data)) return move;
  }
  return nullptr;
}

}  // namespace

void BattleHeroAttackMove::OnPropertyChanged(Ref<PropertyBase> changed) {
  auto* property = dynamic_cast<PerformAttackProperty*>(changed.Get());
  if (property == nullptr) return;
  const auto move = FindMove(*property);
  if (!move) {
    Services::Log()->Warning(Format("missing move data in {0}", ShortTypeName(typeid(*this))));
    return;
  }
  // Must run before _property is replaced, so that a blow still outstanding is reported to the
  // attack it belongs to.
  EndMove();
  _property = property;
  const Vector2 position = ConvertPosition(*_moveTarget, move->TargetPosition);
  _tween = Move(*_moveTarget, position, _attackSettings.AttackToDuration);
  _tween.OnComplete(WhileAlive(this, [this, move] { OnArrived(move); }));
}

void BattleHeroAttackMove::OnArrived(const std::shared_ptr<const MoveData>& move) {
  // Comes before the runner is looked up, so the blow is reported even without one.
  if (_property) _property->OnPerformed();
  auto* runner = GameServices::CoroutineRunner();
  if (runner == nullptr) return;
  // With the default stay of 0.26 and a delay of 0.5, the way back starts 0.76 seconds after the
  // blow.
  const float delay = _attackSettings.AttackDuration + move->MoveBackToInitialPositionDelay;
  _moveBack = runner->ScheduleWithSeconds(WhileAlive(this, [this, move] { MoveBack(*move); }), delay);
}

void BattleHeroAttackMove::MoveBack(const MoveData& move) {
  // Read when the return starts, so a start point that has moved during the attack is followed.
  const Vector2 position = _initialPositionTransform->Rect().LocalPosition();
  if (move.MoveBackInstant) {
    _moveTarget->Rect().SetLocalPosition(position);
  } else {
    _localMoveTween = Tween::LocalPosition(*_moveTarget, position, _attackSettings.AttackBackDuration);
  }
  // Called as the way back begins; after an instant return the hero is already in place.
  if (move.OnMovingBackCallback) move.OnMovingBackCallback();
}

void BattleHeroAttackMove::EndMove() {
  // Has to come first: finishing the tween can schedule a new way back, which the Stop below then
  // cancels. In the other order that return would run into the next attack.
  _tween.Finish();  // reports its blow and schedules the way back
  if (auto* runner = GameServices::CoroutineRunner()) runner->Stop(_moveBack);
  _localMoveTween.Kill();
}

Tween BattleHeroAttackLocalMove::Move(SceneObject& target, Vector2 position, float seconds) {
  return Tween::LocalPosition(target, position, seconds);
}
Vector2 BattleHeroAttackLocalMove::ConvertPosition(const SceneObject& target, Vector2 position) const {
  // Without a parent, local and world space are the same, so the position is used as it is.
  return target.Parent() == nullptr ? position : target.Parent()->Rect().ToLocal(position);
}

Tween BattleHeroAttackWorldMove::Move(SceneObject& target, Vector2 position, float seconds) {
  return Tween::WorldPosition(target, position, seconds);
}

}  // namespace Zemlo
