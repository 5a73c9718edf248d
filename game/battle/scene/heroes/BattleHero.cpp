/*
 * Binds one fighter to a hero's view and passes attacks and hits on to its animator. Setup stores
 * the fighter in _fighterProperty, from which the id and the score are read back, and
 * SetupInitialPosition then puts the hero at its marker. Setup without a fighter empties the view,
 * which also blocks attacks and hits.
 */
#include "game/battle/scene/heroes/BattleHero.h"

#include "framework/core/engine/SceneObjectExtensions.h"
#include "game/battle/scene/labels/BattlePlayerVisualization.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

TYPE(BattleHero, Component) {
  Field("_positioner", &BattleHero::_positioner).Optional();
  Field("_heroAnimator", &BattleHero::_heroAnimator).Optional();
  Field("_visualization", &BattleHero::_visualization).Optional();
  Field("_heroVisualization", &BattleHero::_heroVisualization).Optional();
  Field("_fighterProperty", &BattleHero::_fighterProperty);
  Field("_isPlayerHeroSwitch", &BattleHero::_isPlayerHeroSwitch).Optional();
}

std::int64_t BattleHero::FighterId() const {
  const auto& fighter = _fighterProperty->Value();
  return fighter ? fighter->Id : 0;
}
std::int64_t BattleHero::ScoreDiff() const {
  const auto& fighter = _fighterProperty->Value();
  return fighter ? fighter->ScoreDiff() : 0;
}
SceneObject* BattleHero::AttackSpot() const {
  return _heroVisualization ? _heroVisualization->AttackSpot() : nullptr;
}
SceneObject* BattleHero::FollowData() const {
  return _heroVisualization ? _heroVisualization->FollowData() : nullptr;
}

void BattleHero::Setup(const std::optional<BattleData::Fighter>& fighter, std::int32_t position, bool initialSetup) {
  _isInUse = fighter.has_value();
  _positionIndex = position;
  _isLineOwner = fighter && fighter->LineOwner;
  // Must come before the lines below, because FighterId reads this property.
  _fighterProperty->SetValue(fighter);
  // An id of 0 means no fighter, so an empty view is not taken for the player even if MyPlayerId
  // is 0.
  SetStateSafe(_isPlayerHeroSwitch, FighterId() != 0 && FighterId() == MyPlayerId());
  if (_heroAnimator) _heroAnimator->Setup(FighterId());
  if (_visualization) _visualization->Setup(fighter, initialSetup);
  if (!fighter) Clear();
}

void BattleHero::SetupInitialPosition(SceneObject& place, bool animate) {
  if (_positioner) {
    _positioner->Setup(place, animate);
    // The marker is remembered only with a positioner; UpdateVisibility works on this reference.
    _place = &place;
  } else {
    // Without a positioner the hero jumps, whatever `animate` says.
    Host().Rect().SetLocalPosition(place.Rect().LocalPosition());
  }
  if (_heroVisualization) _heroVisualization->Host().Rect().SetScale(place.Rect().Scale());
}

void BattleHero::Clear() {
  _place = nullptr;
  _isLineOwner = false;
  _isInUse = false;
}

void BattleHero::UpdateVisibility() const {
  ChangeActive(_place, Host().IsActive());
}

void BattleHero::PerformAttack(std::shared_ptr<const PerformAttackConfig> config) {
  // A config that is dropped here does not reach the animator, so its OnFinish is not called from
  // there.
  if (_isInUse && _heroAnimator) _heroAnimator->PerformAttack(std::move(config));
}
void BattleHero::GetHit(std::shared_ptr<const GetHitConfig> config) {
  if (_isInUse && _heroAnimator) _heroAnimator->GetHit(std::move(config));
}

}  // namespace Zemlo
