#pragma once

#include "game/battle/scene/location/BattleHeroesOrder.h"
#include "game/battle/scene/location/BattleLocationBase.h"
#include "game/model/battle/BattleActionsBase.h"

namespace Zemlo {

// The scene of the battle screen. The player's team always uses the first heroes, which wear its colours.
class BattleLocation : public ListeningTo<BattleLocationBase, BattleHeroesEventData> {
 public:
  void Setup(std::int64_t battleId, std::int32_t lineIndex) override;

  const Heroes& Team1() const override { return _isSwapped ? _team2 : _team1; }
  const Heroes& Team2() const override { return _isSwapped ? _team1 : _team2; }
  BattleHero* MyHero() const override { return _myHero.Get(); }

  using BattleLocationBase::OnEvent;
  void OnEvent(BattleHeroesEventData& heroes) override;

 private:
  friend struct BattleLocationType;

  void ShowHeroes(const BattleHeroesEventData& heroes, bool initialSetup);
  void SetupTeams(bool initialSetup);
  bool SetupMyHeroFunc(const Fighter* myFighter);
  BattleActionsBase* MyBattle() const;  // null unless the player fights in the battle

  Heroes _team1;
  Heroes _team2;
  Ref<BattleHero> _myHero;
  Ref<SceneObject> _locationContainer;
  Ref<SceneObject> _locationProvider;
  Ref<MultiSwitch> _loading;
  Ref<BattleHeroesOrder> _heroesOrder;

  Parts::IBattleLocation::Positions _positions;  // empty until the location is loaded
  std::optional<BattleHeroesEventData> _heroes;  // the last update of the line
  Fighters _team1Fighters;
  Fighters _team2Fighters;
  bool _isSwapped = false;
  bool _isMyHeroInUse = false;
};

}  // namespace Zemlo
