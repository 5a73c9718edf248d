/*
 * Places the fighters of a training battle by score and plays the attacks that follow from score
 * gains. An event for this battle is sorted into CurrentFighters, SetupTeam puts the fighters on
 * the positions of the location, PerformAttacks lets the heroes who gained points attack, and a
 * second event passes the new order on. Setup comes before all this, since it prepares the
 * location that supplies the positions.
 */
#include "game/tutorial/training/scene/TrainingBattleLocation.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "framework/ui/layout/CanvasSpace.h"
#include "game/battle/roll/RaiseEvent.h"
#include "game/flow/GameServices.h"
#include "game/shell/heroes/HeroFigure.h"

namespace Zemlo {

TYPE(TrainingBattleLocation, BattleLocationBase) {
  Field("_heroes", &TrainingBattleLocation::_heroes);
  Field("_myHero", &TrainingBattleLocation::_myHero).Optional();
  Field("_location", &TrainingBattleLocation::_location);
  Field("_target", &TrainingBattleLocation::_target).Optional();
  Event("_onLocationLoaded", &TrainingBattleLocation::_onLocationLoaded);
}

void TrainingBattleLocation::Setup(std::int64_t battleId, std::int32_t lineIndex) {
  BattleLocationBase::Setup(battleId, lineIndex);
  _location->Setup(battleId, lineIndex);
  // Listeners get the location after its own setup, but before the heroes are positioned in it.
  _onLocationLoaded.Invoke(_location);
  SetupHeroesPosition(*_location);
}

BattleHero* TrainingBattleLocation::GetFighter(std::int64_t id, bool /*isLineOwner*/) {
  // The caller's flag is ignored, because OnEvent sets LineOwner to false for every fighter.
  return BattleLocationBase::GetFighter(id, /*isLineOwner=*/false);
}

void TrainingBattleLocation::OnEvent(BattleHeroesEventData& heroes) {
  if (heroes.BattleId != BattleId()) return;
  CurrentFighters = heroes.Team1;
  // The sort is stable, so fighters with equal scores keep the order of the event and do not swap
  // places without a reason.
  std::ranges::stable_sort(CurrentFighters, std::greater(), &Fighter::CurrentScore);
  for (Fighter& fighter : CurrentFighters) fighter.LineOwner = false;  // all stand in one row
  SetupTeam(heroes.InitialSetup);
  if (!heroes.InitialSetup) PerformAttacks();
  _scheduledAttacks.clear();
  // A skip that matched no attack in this update is dropped here, so it cannot suppress an attack
  // in a later one.
  _skippedAttacks.clear();

  auto updated = std::make_shared<BattleHeroesUpdatedEventData>();
  updated->Team1 = CurrentFighters;
  updated->InitialSetup = heroes.InitialSetup;
  Services::Core()->EventsHub->Rise(std::move(updated));
}

void TrainingBattleLocation::SetupTeam(bool initialSetup) {
  const auto positions = _location->GetPositions();
  bool isMyHeroInUse = false;
  BattleLocationBase::SetupTeam({.Team = _heroes,
                                 .Placed = CurrentFighters,
                                 .Positions = positions.Team1,
                                 .MyHeroPosition = positions.MyHero.Get(),
                                 .SetupMyHero =
                                     [&](const Fighter* myFighter) {
                                       isMyHeroInUse |= myFighter != nullptr;
                                       return myFighter != nullptr;
                                     },
                                 .InitialSetup = initialSetup,
                                 .Animate = !initialSetup});
  // If no fighter was handed to the player's hero, it is cleared and hidden, so that it does not
  // go on showing an earlier one.
  if (!_myHero || isMyHeroInUse) return;
  _myHero->Clear();
  _myHero->Host().SetActive(false);
}

// --- Attacks

void TrainingBattleLocation::PerformAttacks() {
  // This is a copy, so adding the player's hero does not change _heroes.
  Heroes attackers = _heroes;
  if (_myHero) attackers.push_back(_myHero);
  for (const Ref<BattleHero>& hero : attackers) {
    if (!hero || !hero->InUse()) continue;
    const std::int64_t id = hero->FighterId();
    const auto fighter = std::ranges::find(CurrentFighters, id, &Fighter::Id);
    // Only a gain in score leads to an attack. Heroes whose fighter is no longer listed, or whose
    // score stayed the same or fell, do nothing.
    if (fighter == CurrentFighters.end() || fighter->ScoreDiff() <= 0) continue;
    if (const auto skipped = std::ranges::find(_skippedAttacks, id); skipped != _skippedAttacks.end()) {
      Services::Log()->Info(Format("skipping hero attack id: {0}", id));
      // An entry cancels a single attack, so it is used up here.
      _skippedAttacks.erase(skipped);
      continue;
    }
    PerformAttack(hero.Get(), GetTarget(_heroes, CurrentFighters, *hero));
  }
}

IBattleHero* TrainingBattleLocation::GetTarget(const Heroes& team, const Fighters& fighters,
                                               const BattleHero& attacker) const {
  if (Dummy() != nullptr) return Dummy();
  std::int32_t place = GetFighterPositionById(fighters, attacker.FighterId());
  // Keeps a hero from being its own target: with rank 3 and PositionIndex 3 the search looks for
  // 2. An unknown fighter has rank 0.
  if (place == attacker.PositionIndex()) --place;
  const auto target = std::ranges::find_if(
      team, [&](const Ref<BattleHero>& hero) { return hero && hero->InUse() && hero->PositionIndex() == place; });
  return target == team.end() ? nullptr : target->Get();
}

std::int32_t TrainingBattleLocation::GetFighterPositionById(const Fighters& fighters, std::int64_t id) {
  const auto found = std::ranges::find(fighters, id, &Fighter::Id);
  return found == fighters.end() ? 0 : static_cast<std::int32_t>(found - fighters.begin()) + 1;
}

void TrainingBattleLocation::PerformAttack(IBattleHero* attacker, IBattleHero* opponent) {
  const auto* hero = dynamic_cast<BattleHero*>(attacker);
  auto* figure = hero == nullptr ? nullptr : hero->Host().GetComponentInChildren<HeroFigure>();
  SceneObject* spot = opponent == nullptr ? nullptr : opponent->AttackSpot();
  // Without a figure or an attack spot the turn is left out, and the base class still gets the
  // attack.
  if (figure != nullptr && spot != nullptr) {
    const Ref<KickTarget> target = spot->GetComponent<KickTarget>();
    figure->SetGoals(target, target);
    // Both points are taken in canvas space, so their X values are comparable. A spot at 200 and a
    // figure at 500 give Left; equal values give Right.
    const bool isLeft = CanvasSpace::PositionOf(*spot).X < CanvasSpace::PositionOf(figure->Host()).X;
    figure->SetDirection(isLeft ? HeroDirection::Left : HeroDirection::Right);
  }
  BattleLocationBase::PerformAttack(attacker, opponent);
}

}  // namespace Zemlo
