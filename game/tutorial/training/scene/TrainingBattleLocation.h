#pragma once

#include "engine/scene/Event.h"
#include "game/battle/scene/heroes/TrainingDummy.h"
#include "game/battle/scene/location/BattleLocationBase.h"
#include "game/battle/scene/location/Location.h"
#include "game/flow/RefreshedOn.h"

namespace Zemlo {

// The scene of a training battle. The fighters form one team, and stand in the order of their scores.
class TrainingBattleLocation : public ListeningTo<BattleLocationBase, BattleHeroesEventData> {
 public:
  void Setup(std::int64_t battleId, std::int32_t lineIndex) override;

  const Heroes& Team1() const override { return _heroes; }
  const Heroes& Team2() const override { return _nobody; }
  BattleHero* MyHero() const override { return _myHero.Get(); }
  BattleHero* GetFighter(std::int64_t id, bool isLineOwner) override;
  // The ball flies to the opponent.
  void PerformAttack(IBattleHero* attacker, IBattleHero* opponent) override;

  using BattleLocationBase::OnEvent;
  void OnEvent(BattleHeroesEventData& heroes) override;

 protected:
  std::int32_t StartPositionIndex() const override { return 0; }

  // Returns the dummy, or else the hero who is one place ahead of the attacker. Null if there is none.
  virtual IBattleHero* GetTarget(const Heroes& team, const Fighters& fighters, const BattleHero& attacker) const;
  TrainingDummy* Dummy() const { return _target.Get(); }
  // From 1; 0 if the fighter is unknown.
  static std::int32_t GetFighterPositionById(const Fighters& fighters, std::int64_t id);

  Fighters CurrentFighters;  // highest score first

 private:
  friend struct TrainingBattleLocationType;

  void SetupTeam(bool initialSetup);
  void PerformAttacks();

  Heroes _heroes;
  Heroes _nobody;
  Ref<BattleHero> _myHero;
  Ref<Location> _location;
  Ref<TrainingDummy> _target;
  Event<Ref<Location>> _onLocationLoaded;
};

}  // namespace Zemlo
