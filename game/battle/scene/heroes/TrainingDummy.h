/*
 * Declares a battle hero that can be aimed at and hit but stands for no fighter, so its id is 0.
 */
#pragma once

#include "game/battle/scene/heroes/BattleHeroAnimator.h"

namespace Zemlo {

// A target that never attacks.
class TrainingDummy : public Component, public IBattleHero {
 public:
  std::int64_t FighterId() const override { return 0; }
  SceneObject* AttackSpot() const override { return _attackSpot.Get(); }
  // The config is dropped, so its OnFinish is not called either.
  void PerformAttack(std::shared_ptr<const PerformAttackConfig>) override {}
  void GetHit(std::shared_ptr<const GetHitConfig> config) override;

 private:
  friend struct TrainingDummyType;

  Ref<BattleHeroAnimator> _heroAnimator;
  Ref<SceneObject> _attackSpot;
};

}  // namespace Zemlo
