#pragma once

#include "game/battle/scene/location/BattleLocationBase.h"
#include "game/battle/scene/location/LocationProvider.h"
#include "game/events/boss/scene/BattleBoss.h"
#include "game/flow/RefreshedOn.h"

namespace Halvik {
class AssetImage;
}

namespace Zemlo {

// A location with a place for the boss. The balls that the heroes kick land in its right goal.
class BossEventLocationBundle : public Location {
 public:
  SceneObject* BossTransform() const { return _bossTransform.Get(); }

 private:
  friend struct BossEventLocationBundleType;

  Ref<SceneObject> _bossTransform;
};

// Loads the location of the shown boss event.
class BossEventLocationLoader : public LocationBundleProvider {
 protected:
  std::uint64_t GetAssetId() override;
};

// The scene of a boss battle: the best players and the player's own hero attack the boss.
class BossEventLocation : public ListeningTo<BattleLocationBase, BattleHeroesEventData> {
 public:
  void Setup(std::int64_t battleId, std::int32_t lineIndex) override;
  void ShowBeaten(bool isBeaten);

  const Heroes& Team1() const override { return _heroes; }
  const Heroes& Team2() const override { return _nobody; }
  BattleHero* MyHero() const override { return _myHero.Get(); }
  // The hero runs to the boss and strikes.
  void PerformAttack(IBattleHero* attacker, IBattleHero* opponent) override;

  using BattleLocationBase::OnEvent;
  void OnEvent(BattleHeroesEventData& heroes) override;

 protected:
  virtual void OnLocationLoaded(BossEventLocationBundle& /*location*/) {}
  BattleBoss& Boss() const;  // the default one until the event's boss is loaded

  std::int32_t StartPositionIndex() const override { return 0; }

 private:
  friend struct BossEventLocationType;

  void SetupLocation(std::uint64_t id);
  void SetupBoss(const std::shared_ptr<StaticBossEvent>& event, std::uint64_t id);
  void SetupCritBackground(std::uint64_t id);
  void CheckLoading();
  void PlaceBoss();
  void SetLoading(bool isLoading);
  void ShowHeroes(bool initialSetup);
  void SetupHeroes(bool initialSetup);
  void AttackBoss();

  Heroes _heroes;
  Ref<BattleHero> _myHero;
  Ref<SceneObject> _locationContainer;
  Ref<BossEventLocationLoader> _locationLoader;
  Ref<BattleBossLoader> _bossLoader;
  Ref<AssetImage> _critBackgroundImage;  // loads the picture before the panel of a critical hit needs it
  Ref<MultiSwitch> _loading;

  // What is shown or loading. 0 stands for the default.
  std::optional<std::uint64_t> _locationId;
  std::optional<std::uint64_t> _bossId;
  std::uint64_t _critBackgroundSpriteId = 0;
  Ref<BattleBoss> _boss;
  Ref<BossEventLocationBundle> _location;
  // What the loading screen waits for.
  bool _shouldLoadLocation = false;
  bool _shouldLoadBoss = false;
  bool _shouldLoadCrit = false;
  bool _isLoading = false;
  bool _isBeaten = false;

  Fighters _fighters;
  bool _isMyHeroInUse = false;
  const Heroes _nobody;
};

// The heroes shoot from where they stand, and the boss is hit when a ball lands.
class VuderiBossEventLocation : public BossEventLocation {
 public:
  void PerformAttack(IBattleHero* attacker, IBattleHero* opponent) override;

 protected:
  void OnLocationLoaded(BossEventLocationBundle& location) override;

 private:
  void OnBallLanded() { Boss().GetHit(std::make_shared<GetHitConfig>()); }
};

}  // namespace Zemlo
