#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "game/battle/scene/heroes/BattleHeroVisualization.h"
#include "game/battle/scene/heroes/IBattleHero.h"
#include "game/shell/binding/BattleProperties.h"

namespace Zemlo {

// Plays a hero's attacks one at a time, through the views that are wired to its properties. An attack that begins
// during another one has no animation of its own, and is finished together with it.
class BattleHeroAnimator : public Component {
 public:
  bool IsAttacking() const { return _isAttacking; }

  // Ends the attack of the previous update. Pass 0 if there is no fighter.
  void Setup(std::int64_t fighterId);
  void PerformAttack(std::shared_ptr<const PerformAttackConfig> config);
  void GetHit(std::shared_ptr<const GetHitConfig> config);

 private:
  friend struct BattleHeroAnimatorType;

  bool IsLoading() const { return _visualization && _visualization->IsLoading(); }
  void StartAttack(std::shared_ptr<const PerformAttackConfig> config);
  void AttackPerformed();

  Ref<BattleHeroVisualization> _visualization;
  Ref<PerformAttackProperty> _performAttackProperty;
  Ref<GetHitProperty> _hitProperty;

  std::int64_t _fighterId = 0;
  bool _isAttacking = false;
  std::vector<std::function<void()>> _attackPerformedCallbacks;
};

}  // namespace Zemlo
