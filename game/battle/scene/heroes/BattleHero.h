#pragma once

#include "framework/ui/switches/MultiSwitch.h"
#include "game/battle/scene/heroes/BattleHeroAnimator.h"
#include "game/battle/scene/heroes/BattleHeroPositioner.h"

namespace Zemlo {

class BattlePlayerVisualization;

// Shows one fighter in the scene of a battle line.
class BattleHero : public Component, public IBattleHero {
 public:
  std::int64_t FighterId() const override;
  SceneObject* AttackSpot() const override;
  std::int64_t ScoreDiff() const;
  SceneObject* FollowData() const;  // may be null

  std::int32_t PositionIndex() const { return _positionIndex; }  // from 1; -1 in the player's own view
  bool IsLineOwner() const { return _isLineOwner; }
  bool InUse() const { return _isInUse; }

  void Setup(const std::optional<BattleData::Fighter>& fighter, std::int32_t position, bool initialSetup);
  void SetupInitialPosition(SceneObject& place, bool animate);
  void Clear();
  // Shows the marker of the hero's place together with the hero.
  void UpdateVisibility() const;

  // Ignored while the view is not in use.
  void PerformAttack(std::shared_ptr<const PerformAttackConfig> config) override;
  void GetHit(std::shared_ptr<const GetHitConfig> config) override;

 private:
  friend struct BattleHeroType;

  Ref<BattleHeroPositioner> _positioner;
  Ref<BattleHeroAnimator> _heroAnimator;
  Ref<BattlePlayerVisualization> _visualization;
  Ref<BattleHeroVisualization> _heroVisualization;
  Ref<BattleDataFighterProperty> _fighterProperty;
  Ref<MultiSwitch> _isPlayerHeroSwitch;

  std::int32_t _positionIndex = 0;
  bool _isLineOwner = false;
  bool _isInUse = false;
  Ref<SceneObject> _place;
};

}  // namespace Zemlo
