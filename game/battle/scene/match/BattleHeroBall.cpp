/*
 * Shows whether a hero's fighter has the ball and, if so, tells the ball where to go. HasBall
 * decides this for each changed fighter property; the switch takes the answer, and the events hub
 * passes _ballTarget on.
 */
#include "game/battle/scene/match/BattleHeroBall.h"

#include "engine/scene/SceneObject.h"
#include "game/battle/logic/PenaltyWindow.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

TYPE(BattleHeroBall, Collectable) {
  Field("_switch", &BattleHeroBall::_switch).Optional();
  Field("_ballTarget", &BattleHeroBall::_ballTarget);
  Handler("OnPropertyChanged", &BattleHeroBall::OnPropertyChanged);
}

namespace {

bool HasBall(const BattleData::Fighter& fighter) {
  const auto battle = FindBattle(fighter.BattleId);
  if (!battle || fighter.Id == 0) return false;
  // In a boss event the ball is the player's own; in other battles the fighter must own the line
  // and be its goal scorer.
  if (battle->Type() == BattleType::BossEvent) return fighter.Id == MyPlayerId();
  auto* queries = battle->GetActions<BattleActions>();
  if (queries == nullptr || !fighter.LineOwner) return false;
  const auto scorer = SeasonBattleActionsExtensions::GetGoalScorer(*queries, fighter.LineIndex);
  return scorer && scorer->Id.Value() == fighter.Id;
}

}  // namespace

void BattleHeroBall::OnPropertyChanged(Ref<PropertyBase> property) {
  const auto* changed = dynamic_cast<BattleDataFighterProperty*>(property.Get());
  if (changed == nullptr) return;
  const bool hasBall = changed->Value() && HasBall(*changed->Value());
  SetStateSafe(_switch, hasBall);
  // This is sent on every such change, but a repeat of the current target starts no new hop in
  // BattleLocationBallMovement.
  if (hasBall) Services::Core()->EventsHub->Rise(std::make_shared<SetBattleLocationBallMoveTarget>(_ballTarget));
}

}  // namespace Zemlo
