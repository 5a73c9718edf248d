/*
 * Builds the scene of a boss battle and lets the heroes attack in it. Setup starts up to three
 * loads: the location, the boss and the background for critical hits. Each has a flag, and
 * CheckLoading ends the loading state when all three are down, then places the boss and the heroes
 * who arrived meanwhile. From then on, hero events place the fighters and start the attacks. The
 * remembered ids keep a repeated Setup from loading the same things again.
 */
#include "game/events/boss/scene/BossEventLocation.h"

#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/events/boss/model/BossEventDataProvider.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

TYPE(BossEventLocationBundle, Location) {
  Field("_bossTransform", &BossEventLocationBundle::_bossTransform);
}
TYPE(BossEventLocationLoader, LocationBundleProvider) {}
TYPE(BossEventLocation, BattleLocationBase) {
  Field("_heroes", &BossEventLocation::_heroes);
  Field("_myHero", &BossEventLocation::_myHero).Optional();
  Field("_locationContainer", &BossEventLocation::_locationContainer);
  Field("_locationLoader", &BossEventLocation::_locationLoader);
  Field("_bossLoader", &BossEventLocation::_bossLoader);
  Field("_critBackgroundImage", &BossEventLocation::_critBackgroundImage).Optional();
  Field("_loading", &BossEventLocation::_loading).Optional();
}
TYPE(VuderiBossEventLocation, BossEventLocation) {}

// The loader works out the asset from the current battle by itself; the id in SetupLocation only
// serves to notice a change.
std::uint64_t BossEventLocationLoader::GetAssetId() {
  const auto event = BossEventDataProvider::EventOf(CurrentBattle());
  return event ? event->LocationAssetId.Value() : 0;
}

// --- Loading

void BossEventLocation::Setup(std::int64_t battleId, std::int32_t lineIndex) {
  BattleLocationBase::Setup(battleId, lineIndex);
  const auto event = BossEventDataProvider::EventOf(BossEventDataProvider::FindBattle(battleId));
  SetLoading(_shouldLoadLocation || _shouldLoadBoss || _shouldLoadCrit);  // an earlier call may still be loading
  SetupLocation(event ? event->LocationAssetId.Value() : 0);
  // Must follow SetupLocation, which may drop the boss and forget its id so that it is loaded
  // again here.
  SetupBoss(event, event ? event->BossAssetId.Value() : 0);
  SetupCritBackground(event ? event->CritBackgroundAssetId.Value() : 0);
}

void BossEventLocation::SetupLocation(std::uint64_t id) {
  // _locationId is empty at first, so id 0, the default location, is loaded too.
  if (_locationId == id) return;
  if (_boss) {  // it stands in the old location
    _bossLoader->Clear();
    _boss = nullptr;
    // Without this, SetupBoss would take the same boss for already shown and leave the new
    // location without it.
    _bossId.reset();
  }
  // While this is null, PlaceBoss does nothing and AttackBoss starts no attack, so the old
  // location is not used during the load.
  _location = nullptr;
  _locationId = id;
  _shouldLoadLocation = true;
  SetLoading(true);
  const auto onLoaded = [this](Parts::IBattleLocation& loaded) {
    _location = dynamic_cast<BossEventLocationBundle*>(&loaded);
    // The flag goes down even if the loaded object is of another type and _location stays null, so
    // the loading state can still end.
    _shouldLoadLocation = false;
    if (_location) {
      _location->Setup(BattleId(), LineIndex());
      OnLocationLoaded(*_location);
    }
    CheckLoading();
  };
  _locationLoader->Get(_locationContainer.Get(), LineIndex(), WhileAlive(this, onLoaded));
}

void BossEventLocation::SetupBoss(const std::shared_ptr<StaticBossEvent>& event, std::uint64_t id) {
  if (_bossId == id) return;
  _boss = nullptr;
  _bossId = id;
  // The flag has to be raised before Load. For id 0 the answer comes inside that call, and raising
  // the flag afterwards would leave the loading state on for good.
  _shouldLoadBoss = true;
  SetLoading(true);
  _bossLoader->Load(event, WhileAlive(this, [this](const Ref<BattleBoss>& boss) {
                      _boss = boss;
                      _shouldLoadBoss = false;
                      if (!boss && _bossId != 0U) _bossId.reset();  // the next showing tries again
                      // An empty config also sets the emotion to Idle, so ShowBeaten has to come
                      // after it to bring back the tears of a beaten boss.
                      Boss().Setup({});
                      ShowBeaten(_isBeaten);
                      // During loading the boss waits for the location. An answer after that, such
                      // as a later download, places it directly.
                      _isLoading ? CheckLoading() : PlaceBoss();
                    }));
}

void BossEventLocation::ShowBeaten(bool isBeaten) {
  // Kept for a boss that loads later, as the emotion set now goes to the one currently shown.
  _isBeaten = isBeaten;
  Boss().ChangeEmotion(isBeaten ? BattleBossEmotion::Cry : BattleBossEmotion::Idle);
}

void BossEventLocation::SetupCritBackground(std::uint64_t id) {
  // Id 0 keeps the picture that was loaded before.
  if (!_critBackgroundImage || id == 0 || _critBackgroundSpriteId == id) return;
  _critBackgroundSpriteId = id;
  _shouldLoadCrit = true;
  SetLoading(true);
  _critBackgroundImage->LoadAssetAsync(id, WhileAlive(this, [this](const std::shared_ptr<Sprite>&) {
                                         _shouldLoadCrit = false;
                                         CheckLoading();
                                       }));
}

void BossEventLocation::CheckLoading() {
  // The check of _isLoading makes the steps below run once per loading, not again with each late
  // answer.
  if (!_isLoading || _shouldLoadLocation || _shouldLoadBoss || _shouldLoadCrit) return;
  PlaceBoss();
  SetLoading(false);
  // Fighters who came during loading were set up without positions. They are placed now as an
  // initial setup, so old score gains start no attacks.
  if (_location && !_fighters.empty()) ShowHeroes(true);
}

void BossEventLocation::PlaceBoss() {
  if (!_location) return;
  // Only a loaded boss is moved; the default one stays where it is.
  if (_location->BossTransform() == nullptr) {
    Services::Log()->Warning("boss transform is null in location");
  } else if (_boss) {
    _boss->SetParent(*_location->BossTransform());
  }
}

void BossEventLocation::SetLoading(bool isLoading) {
  _isLoading = isLoading;
  SetStateSafe(_loading, isLoading);
}

BattleBoss& BossEventLocation::Boss() const {
  return _boss ? *_boss : *_bossLoader->Default();
}

// --- The heroes

void BossEventLocation::OnEvent(BattleHeroesEventData& heroes) {
  if (heroes.BattleId != BattleId()) return;
  _fighters = heroes.Team1;
  ShowHeroes(heroes.InitialSetup);
}

void BossEventLocation::ShowHeroes(bool initialSetup) {
  SetupHeroes(initialSetup);
  // On an initial setup the heroes just appear.
  if (!initialSetup) AttackBoss();
  _scheduledAttacks.clear();

  // Sent after the heroes are set up, so listeners find them in place.
  auto updated = std::make_shared<BattleHeroesUpdatedEventData>();
  updated->Team1 = _fighters;
  updated->InitialSetup = initialSetup;
  Services::Core()->EventsHub->Rise(std::move(updated));
}

void BossEventLocation::SetupHeroes(bool initialSetup) {
  const auto positions = _location ? _location->GetPositions() : Parts::IBattleLocation::Positions();
  const auto isMine = [this](const Fighter* myFighter) {
    if (myFighter != nullptr) _isMyHeroInUse = true;
    return myFighter != nullptr;
  };
  SetupTeam({.Team = _heroes,
             .Placed = _fighters,
             .Positions = positions.Team1,
             .MyHeroPosition = positions.MyHero.Get(),
             .SetupMyHero = isMine,
             .InitialSetup = initialSetup,
             .Animate = !initialSetup});
  if (!_myHero) return;
  // The flag is raised by the callback given to SetupTeam, so this part has to come after that
  // call.
  if (!_isMyHeroInUse) _myHero->Clear();
  _myHero->Host().SetActive(_isMyHeroInUse);
}

void BossEventLocation::AttackBoss() {
  // A copy, so that adding the player's own hero does not change the team. That hero may be null
  // and is skipped below.
  Heroes attackers = _heroes;
  attackers.push_back(_myHero);
  for (const Ref<BattleHero>& hero : attackers) {
    if (!hero) continue;
    const std::int64_t id = hero->FighterId();
    const auto fighter = std::ranges::find(_fighters, id, &Fighter::Id);
    // A hero attacks only if its fighter is still listed and has just gained score; a difference
    // of 0 starts nothing.
    if (fighter == _fighters.end() || fighter->ScoreDiff() <= 0) continue;
    if (std::ranges::count(_skippedAttacks, id) > 0) {
      Services::Log()->Info(Format("skipping hero attack id: {0}", id));
    } else if (!_location) {
      Services::Log()->Warning("loaded location is null");
    } else {
      PerformAttack(hero.Get(), &Boss());
    }
  }
}

void BossEventLocation::PerformAttack(IBattleHero* attacker, IBattleHero* opponent) {
  if (attacker == nullptr) {
    BattleLocationBase::PerformAttack(attacker, opponent);
    return;
  }
  PerformAttackConfig attack{attacker->FighterId(), {}, {}};
  // Without a spot to run to, the attack goes ahead with no movement data.
  if (const SceneObject* spot = opponent == nullptr ? nullptr : opponent->AttackSpot()) {
    attack.Data.push_back(std::make_shared<MoveData>(spot->Rect().WorldPosition()));
  }
  if (auto* boss = dynamic_cast<BattleBoss*>(opponent)) {
    // The boss is hit when the hero's attack finishes, not when it starts. It may be replaced in
    // the meantime, so the callback is tied to its life.
    attack.OnFinish = WhileAlive(boss, [boss] { boss->GetHit(std::make_shared<GetHitConfig>()); });
  }
  attacker->PerformAttack(std::make_shared<PerformAttackConfig>(std::move(attack)));
}

// Goes back to the base attack, which skips the run to the boss; the hit comes from OnBallLanded
// instead.
void VuderiBossEventLocation::PerformAttack(IBattleHero* attacker, IBattleHero* opponent) {
  BattleLocationBase::PerformAttack(attacker, opponent);
}

void VuderiBossEventLocation::OnLocationLoaded(BossEventLocationBundle& location) {
  // Each loaded location brings its own goal, so the subscription is made anew for each. A
  // location without a right goal gets none.
  if (location.RightGoal()) location.RightGoal()->Hit.Add(this, &VuderiBossEventLocation::OnBallLanded);
}

}  // namespace Zemlo
