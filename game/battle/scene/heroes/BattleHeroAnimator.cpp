/*
 * Publishes attacks and hits through properties and collects the OnFinish callbacks of attacks
 * until the blow is reported. PerformAttack waits for a view that is still loading, StartAttack
 * publishes a config only if no attack is running, and AttackPerformed ends the attack and runs
 * what has been collected.
 */
#include "game/battle/scene/heroes/BattleHeroAnimator.h"

#include "engine/base/Format.h"
#include "framework/core/Services.h"
#include "framework/ui/base/WhileAlive.h"

namespace Zemlo {

TYPE(BattleHeroAnimator, Component) {
  Field("_visualization", &BattleHeroAnimator::_visualization).Optional();
  Field("_performAttackProperty", &BattleHeroAnimator::_performAttackProperty);
  Field("_hitProperty", &BattleHeroAnimator::_hitProperty);
  Handler("AttackPerformed", &BattleHeroAnimator::AttackPerformed);
}

void BattleHeroAnimator::Setup(std::int64_t fighterId) {
  // The callbacks of the same fighter's last attack still wait for its blow.
  if (std::exchange(_fighterId, fighterId) != fighterId) _attackPerformedCallbacks.clear();
  if (fighterId != 0) _isAttacking = false;
}

void BattleHeroAnimator::PerformAttack(std::shared_ptr<const PerformAttackConfig> config) {
  if (IsLoading()) {
    _visualization->AfterLoading(WhileAlive(this, [this, config] { StartAttack(config); }));
  } else {
    StartAttack(std::move(config));
  }
}

void BattleHeroAnimator::StartAttack(std::shared_ptr<const PerformAttackConfig> config) {
  // Stored even if an attack is running: when a second one joins the first, a single
  // AttackPerformed calls both callbacks.
  _attackPerformedCallbacks.push_back(config->OnFinish);
  if (!std::exchange(_isAttacking, true)) _performAttackProperty->SetValue(std::move(config));
}

void BattleHeroAnimator::AttackPerformed() {
  Services::Log()->Info(Format("attack performed by {0}", _fighterId));
  _isAttacking = false;  // a callback may start the next attack
  // The list is emptied before the loop, so a callback that starts an attack adds to a new list
  // and not to the one being walked.
  for (const auto& callback : std::exchange(_attackPerformedCallbacks, {})) {
    if (callback) callback();
  }
}

void BattleHeroAnimator::GetHit(std::shared_ptr<const GetHitConfig> config) {
  // Unlike an attack, a hit during loading is dropped and not made up for.
  if (!IsLoading()) _hitProperty->SetValue(std::move(config));
}

}  // namespace Zemlo
