/*
 * Runs the scene of one battle line: it loads the location, puts fighters on hero views and starts
 * their attacks. The location and the heroes arrive independently, so the last heroes are kept in
 * _heroes and shown again once the location is there. ShowHeroes decides which views serve which
 * team, lets the order component choose the fighters, sets up the views, performs the attacks and
 * finally raises BattleHeroesUpdatedEventData for the labels.
 */
#include "game/battle/scene/location/BattleLocation.h"

#include "framework/ui/base/WhileAlive.h"
#include "game/model/battle/BattleActionsBase.h"

namespace Zemlo {

TYPE(BattleLocation, BattleLocationBase) {
  Field("_team1", &BattleLocation::_team1);
  Field("_team2", &BattleLocation::_team2);
  Field("_myHero", &BattleLocation::_myHero).Optional();
  Field("_locationContainer", &BattleLocation::_locationContainer);
  Field("_locationProvider", &BattleLocation::_locationProvider).Optional().With<Parts::IBattleLocationProvider>();
  Field("_loading", &BattleLocation::_loading).Optional();
  Field("_heroesOrder", &BattleLocation::_heroesOrder).Optional();
}

void BattleLocation::Setup(std::int64_t battleId, std::int32_t lineIndex) {
  // The kept heroes belong to the previous line and must not appear in the new location. The
  // comparison has to come before the base Setup, which overwrites both ids.
  if (battleId != BattleId() || lineIndex != LineIndex()) _heroes.reset();
  BattleLocationBase::Setup(battleId, lineIndex);
  if (!_locationProvider) return;
  SetStateSafe(_loading, 1);
  const auto onLoaded = [this, battleId, lineIndex](Parts::IBattleLocation& location) {
    SetStateSafe(_loading, 0);
    location.Setup(battleId, lineIndex);
    _positions = location.GetPositions();
    SetupHeroesPosition(location);
    // Counts as an initial setup, so the heroes take their places without animation and none of
    // them attacks.
    if (_heroes) ShowHeroes(*_heroes, true);  // the order of the heroes may depend on the location
  };
  auto* provider = _locationProvider->GetComponent<Parts::IBattleLocationProvider>();
  provider->Get(_locationContainer.Get(), lineIndex, WhileAlive(this, onLoaded));
}

void BattleLocation::OnEvent(BattleHeroesEventData& heroes) {
  if (heroes.BattleId != BattleId()) return;
  _heroes = heroes;
  ShowHeroes(heroes, heroes.InitialSetup);
}

void BattleLocation::ShowHeroes(const BattleHeroesEventData& heroes, bool initialSetup) {
  BattleActionsBase* myBattle = MyBattle();
  const bool isMyTeamFirst = myBattle != nullptr && myBattle->IsMyTeamLeft();
  // Has to be set before Team1() and Team2() are used below, since both choose their views by it.
  // Without the player in the battle nothing is swapped.
  _isSwapped = myBattle != nullptr && !isMyTeamFirst;

  BattleHeroesOrder::Teams teams{heroes.Team1, heroes.Team2, {}, {}};
  if (_heroesOrder) teams = _heroesOrder->Get(BattleId(), LineIndex(), heroes.Team1, heroes.Team2);
  _team1Fighters = std::move(teams.Team1);
  _team2Fighters = std::move(teams.Team2);
  SetupTeams(initialSetup);

  Heroes attackers1 = Team1();
  Heroes attackers2 = Team2();
  // The player's own view is held apart from the team lists, so it joins the attackers of the
  // player's side here.
  if (myBattle != nullptr && _myHero) (isMyTeamFirst ? attackers1 : attackers2).push_back(_myHero);
  PerformAttacks(attackers1, Team2(), _lineOwnersTeam2, heroes.Team1, initialSetup);
  PerformAttacks(attackers2, Team1(), _lineOwnersTeam1, heroes.Team2, initialSetup);
  _scheduledAttacks.clear();

  // Raised after the views are set up, because BattlePlayers responds by asking GetFighter for the
  // view of each fighter.
  auto updated = std::make_shared<BattleHeroesUpdatedEventData>();
  updated->Team1 = heroes.Team1;
  updated->Team2 = heroes.Team2;
  updated->Additional1 = std::move(teams.Additional1);
  updated->Additional2 = std::move(teams.Additional2);
  updated->InitialSetup = initialSetup;
  Services::Core()->EventsHub->Rise(std::move(updated));
}

BattleActionsBase* BattleLocation::MyBattle() const {
  BattleActionsBase* queries = QueriesOf(FindBattle(BattleId()));
  return queries != nullptr && queries->IsMyBattle() ? queries : nullptr;
}

void BattleLocation::SetupTeams(bool initialSetup) {
  // Both teams share this flag: SetupMyHeroFunc raises it if either one places the player on the
  // separate view. It can be read only after both setups, and if it is still false the view is
  // cleared and hidden.
  _isMyHeroInUse = false;
  const auto setup = [&](const Heroes& team, const Fighters& fighters, const Places& positions) {
    SetupTeam({.Team = team,
               .Placed = fighters,
               .Positions = positions,
               .MyHeroPosition = _positions.MyHero.Get(),
               .SetupMyHero = [this](const Fighter* myFighter) { return SetupMyHeroFunc(myFighter); },
               .InitialSetup = initialSetup,
               .Animate = !initialSetup});
  };
  setup(Team1(), _team1Fighters, _positions.Team1);
  setup(Team2(), _team2Fighters, _positions.Team2);
  if (!_myHero) return;
  if (!_isMyHeroInUse) _myHero->Clear();
  _myHero->Host().SetActive(_isMyHeroInUse);
}

// A player who owns the line stands among the owners.
bool BattleLocation::SetupMyHeroFunc(const Fighter* myFighter) {
  // SetupTeam passes null for everyone but the player. Returning true makes it use the separate
  // view and leave the team's views and places alone.
  if (myFighter == nullptr || myFighter->LineOwner) return false;
  _isMyHeroInUse = true;
  return true;
}

}  // namespace Zemlo
