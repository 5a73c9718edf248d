/*
 * Places the fighters of a battle line on a fixed set of hero views and starts attacks for those
 * whose score has grown. A subclass supplies the views, calls SetupTeam for each team and then
 * PerformAttacks, which matches views to fighters by id. Events that arrive before an update name
 * the opponent of an attacker or suppress its attack. Views pass from one fighter to another, so
 * _heroById is only a shortcut that GetFighter checks on each lookup.
 */
#include "game/battle/scene/location/BattleLocationBase.h"

#include "engine/base/Format.h"
#include "engine/math/Random.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "game/battle/scene/location/BattleHeroesIndexProvider.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

TYPE(BattleLocationBase, Component) {
  Field("_indexProvider", &BattleLocationBase::_indexProvider).Optional();
  Field("_getHeroByIndex", &BattleLocationBase::_getHeroByIndex);
  Field("_updatePositionVisibility", &BattleLocationBase::_updatePositionVisibility);
}

namespace {

// Yields null for an index outside the list, and callers then keep the hero out of sight.
SceneObject* PlaceAt(const BattleLocationBase::Places& places, std::int32_t index) {
  const bool isInside = index >= 0 && index < std::ssize(places);
  return isInside ? places[static_cast<std::size_t>(index)].Get() : nullptr;
}

void Hide(BattleHero& hero) {
  hero.Clear();
  hero.Host().SetActive(false);
}

}  // namespace

void BattleLocationBase::Setup(std::int64_t battleId, std::int32_t lineIndex) {
  _battleId = battleId;
  _lineIndex = lineIndex;
  // The collected owners and the views known by id were gathered for the previous line.
  ClearCache();
}

void BattleLocationBase::ClearCache() {
  _lineOwnersTeam1.reset();
  _lineOwnersTeam2.reset();
  _heroById.clear();
}

void BattleLocationBase::OnDisable() {
  for (const Heroes* team : {&Team1(), &Team2()}) {
    for (const Ref<BattleHero>& hero : *team) {
      if (hero) Hide(*hero);
    }
  }
  if (MyHero() != nullptr) Hide(*MyHero());
  ClearCache();
  ListeningWhileEnabled::OnDisable();
}

// --- Placing the fighters

void BattleLocationBase::SetupHeroesPosition(const Parts::IBattleLocation& location) {
  const auto positions = location.GetPositions();
  const auto place = [](const Heroes& team, const Places& places) {
    for (std::size_t index = 0; index < team.size(); ++index) {
      BattleHero* hero = team[index].Get();
      if (hero == nullptr) continue;
      if (SceneObject* parent = PlaceAt(places, static_cast<std::int32_t>(index))) {
        // Here the view at index n goes to place n, whichever fighter it shows. SetupTeam may move
        // it to another place afterwards.
        hero->SetupInitialPosition(*parent, false);
        hero->Host().SetActive(hero->InUse());
      } else {
        Hide(*hero);
      }
    }
  };
  place(Team1(), positions.Team1);
  place(Team2(), positions.Team2);
  if (positions.MyHero && MyHero() != nullptr) MyHero()->SetupInitialPosition(*positions.MyHero, false);
}

void BattleLocationBase::SetupTeam(const TeamSetup& setup) {
  // Numbering starts afresh for each team. With the default starts and no index provider, the
  // sequence owner, other, other, owner gets places 0, 2, 3 and 1.
  std::int32_t startIndex = StartPositionIndex();
  std::int32_t ownerIndex = OwnerPositionIndex();
  if (_indexProvider) _indexProvider->ResetData();

  Heroes free = setup.Team;
  // Empty references are removed because the searches in GetBattleHero and the final loop over the
  // free views dereference each entry.
  std::erase(free, Ref<BattleHero>());
  for (const Fighter& fighter : setup.Placed) {
    const bool isMine = fighter.Id == MyPlayerId() && fighter.Id != 0;
    BattleHero* myHero = MyHero();
    if (setup.SetupMyHero && myHero != nullptr && setup.SetupMyHero(isMine ? &fighter : nullptr)) {
      // The player's own view takes no numbered place and gets -1, while team views get their
      // index plus 1.
      myHero->Setup(fighter, -1, setup.InitialSetup);
      myHero->Host().SetActive(true);
      if (setup.MyHeroPosition != nullptr) myHero->SetupInitialPosition(*setup.MyHeroPosition, setup.Animate);
      continue;
    }
    BattleHero* hero = GetBattleHero(free, fighter, setup.Placed);
    // There are no views left for this fighter. Leaving before the index is drawn means that no
    // place is used up.
    if (hero == nullptr) continue;
    const std::int32_t index = _indexProvider      ? _indexProvider->GetNextPositionIndex(fighter.LineOwner)
                               : fighter.LineOwner ? ownerIndex++
                                                   : startIndex++;
    SceneObject* place = PlaceAt(setup.Positions, index);
    if (place != nullptr) hero->SetupInitialPosition(*place, setup.Animate);
    hero->Setup(fighter, index + 1, setup.InitialSetup);
    // Without a place the view still gets its fighter but stays inactive. This happens while the
    // list of places is empty; SetupHeroesPosition later activates the views in use.
    hero->Host().SetActive(place != nullptr);
    _heroById[fighter.Id] = hero;
  }
  // Views that no fighter took are cleared as well as hidden, so they no longer show someone who
  // has left.
  for (const Ref<BattleHero>& hero : free) Hide(*hero);
  if (!_updatePositionVisibility) return;
  for (const Ref<BattleHero>& hero : setup.Team) {
    if (hero) hero->UpdateVisibility();
  }
}

// A fighter keeps its view. A new one gets a view that none of the others keeps.
BattleHero* BattleLocationBase::GetBattleHero(Heroes& free, const Fighter& fighter, const Fighters& placed) const {
  auto found = free.begin();
  // With _getHeroByIndex set, the search is skipped and the first free view is taken, whoever it
  // showed before.
  if (!_getHeroByIndex) {
    found = std::ranges::find(free, fighter.Id, [](const Ref<BattleHero>& hero) { return hero->FighterId(); });
    if (found == free.end()) {
      // With views showing 3 and 5 and fighters 4 and 5 to place, fighter 4 gets the view of 3,
      // because 5 will still need its own.
      found = std::ranges::find_if(free, [&](const Ref<BattleHero>& hero) {
        return std::ranges::count(placed, hero->FighterId(), &Fighter::Id) == 0;
      });
    }
  }
  if (found == free.end()) return nullptr;
  BattleHero* hero = found->Get();
  free.erase(found);
  return hero;
}

BattleHero* BattleLocationBase::GetFighter(std::int64_t id, bool isLineOwner) {
  if (id == 0) return nullptr;
  BattleHero* myHero = MyHero();
  const auto shows = [&](const BattleHero* hero) {
    return hero != nullptr && hero->InUse() && hero->FighterId() == id;
  };
  // The separate view is considered only for a player who does not own the line; an owner is
  // looked up among the team views.
  if (!isLineOwner && id == MyPlayerId() && shows(myHero)) return myHero;

  // An unknown id adds an empty entry, which the search below fills through this reference if it
  // finds a view. A stale entry fails the check and is replaced in the same way.
  Ref<BattleHero>& known = _heroById[id];
  if (shows(known.Get())) return known.Get();
  for (const Heroes* team : {&Team1(), &Team2()}) {
    for (const Ref<BattleHero>& hero : *team) {
      if (!shows(hero.Get())) continue;
      known = hero;
      return hero.Get();
    }
  }
  return nullptr;
}

// --- Attacks

void BattleLocationBase::PerformAttacks(const Heroes& team, const Heroes& otherTeam, Owners& otherOwners,
                                        const Fighters& fighters, bool initialSetup) {
  if (initialSetup) return;
  const bool isMyLine = std::ranges::any_of(
      fighters, [me = MyPlayerId()](const Fighter& fighter) { return fighter.Id == me && fighter.LineOwner; });
  for (const Ref<BattleHero>& hero : team) {
    if (!hero) continue;
    const std::int64_t id = hero->FighterId();
    const auto fighter = std::ranges::find(fighters, id, &Fighter::Id);
    // Only a gain leads to an attack. A view whose fighter is not on this team is passed over too.
    if (fighter == fighters.end() || fighter->ScoreDiff() <= 0) continue;
    if (std::ranges::count(_skippedAttacks, id) > 0) {
      Services::Log()->Info(Format("skipping hero attack id: {0}", id));
      continue;
    }
    const auto scheduled = std::ranges::find(_scheduledAttacks, id, &ScheduleHeroAttackEventData::AttackerId);
    // An opponent id of 0 means that none was scheduled, and a line owner of the other team is
    // picked instead. If an attacker was scheduled twice, the first entry counts.
    const std::int64_t opponentId = scheduled == _scheduledAttacks.end() ? 0 : scheduled->OpponentId;
    BattleHero* opponent = opponentId == 0 ? GetRandom(otherOwners, otherTeam) : GetFighter(opponentId, isMyLine);
    if (opponentId != 0 && opponent == nullptr) {
      Services::Log()->Info(Format("Cannot get fighter with id {0}, isLineOwner: {1}", opponentId, isMyLine));
    }
    // The attack goes ahead even without an opponent, so a fighter that could not be found leads
    // to a log entry and a null argument.
    PerformAttack(hero.Get(), opponent);
  }
}

BattleHero* BattleLocationBase::GetRandom(Owners& owners, const Heroes& team) const {
  constexpr int MostOwners = 2;
  // An empty list that has been set means the team was searched without finding an owner, so it is
  // not searched again.
  if (!owners) {
    owners.emplace();
    std::ranges::copy_if(team, std::back_inserter(*owners),
                         [](const Ref<BattleHero>& hero) { return hero && hero->IsLineOwner() && hero->InUse(); });
  }
  if (owners->empty()) return nullptr;
  // The upper argument is capped at 2: five collected owners give 2, a single one gives 1. The
  // check for an empty list keeps it above 0.
  const int index = Random::Shared().Integer(0, std::min(static_cast<int>(owners->size()), MostOwners));
  return (*owners)[static_cast<std::size_t>(index)].Get();
}

void BattleLocationBase::PerformAttack(IBattleHero* attacker, IBattleHero* /*opponent*/) {
  if (attacker == nullptr) {
    Services::Log()->Warning("cannot perform attack, animator is null");
    return;
  }
  // The config carries the attacker's id but neither instructions nor a callback, and the opponent
  // has no influence. An override that wants the attacker to move has to supply MoveData itself.
  attacker->PerformAttack(std::make_shared<PerformAttackConfig>(PerformAttackConfig{attacker->FighterId(), {}, {}}));
}

}  // namespace Zemlo
