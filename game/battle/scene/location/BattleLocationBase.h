#pragma once

#include <functional>
#include <optional>
#include <unordered_map>
#include <vector>

#include "game/battle/scene/heroes/BattleHero.h"
#include "game/battle/scene/location/BattleSceneEvents.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/battle/BattleEvents.h"
#include "parts/view/scene/IBattleLocation.h"

namespace Zemlo {

class BattleHeroesIndexProviderBase;

// The scene of a battle line: places the fighters on hero views, and lets those attack whose score has grown.
class BattleLocationBase
    : public ListeningTo<Component, ScheduleHeroAttackEventData, SkipHeroAttackEventData, RollResultEventData> {
 public:
  using Heroes = std::vector<Ref<BattleHero>>;
  using Places = std::vector<Ref<SceneObject>>;
  using Fighter = BattleData::Fighter;
  using Fighters = BattleData::Fighters;

  virtual void Setup(std::int64_t battleId, std::int32_t lineIndex);

  virtual const Heroes& Team1() const = 0;
  virtual const Heroes& Team2() const = 0;
  virtual BattleHero* MyHero() const = 0;  // the view for the player's own hero; may be null

  // Returns the view that shows a fighter, or null.
  virtual BattleHero* GetFighter(std::int64_t id, bool isLineOwner);
  virtual void PerformAttack(IBattleHero* attacker, IBattleHero* opponent);

  void OnEvent(ScheduleHeroAttackEventData& attack) override { _scheduledAttacks.push_back(attack); }
  void OnEvent(SkipHeroAttackEventData& attack) override { _skippedAttacks.push_back(attack.AttackerId); }
  void OnEvent(RollResultEventData&) override { _skippedAttacks.clear(); }

 protected:
  // Returns true if the player's own view shows the player, who may be missing from the team.
  using MyHeroDelegate = std::function<bool(const Fighter* myFighter)>;
  struct TeamSetup {
    const Heroes& Team;
    const Fighters& Placed;
    const Places& Positions;
    SceneObject* MyHeroPosition = nullptr;
    MyHeroDelegate SetupMyHero;
    bool InitialSetup = false;
    bool Animate = false;
  };
  void SetupTeam(const TeamSetup& setup);
  // Moves the heroes to the places of a newly loaded location.
  void SetupHeroesPosition(const Parts::IBattleLocation& location);

  // The places of fighters when there is no index provider.
  virtual std::int32_t StartPositionIndex() const { return 2; }
  virtual std::int32_t OwnerPositionIndex() const { return 0; }

  // The line owners among a team's heroes, collected on first use.
  using Owners = std::optional<Heroes>;
  void PerformAttacks(const Heroes& team, const Heroes& otherTeam, Owners& otherOwners, const Fighters& fighters,
                      bool initialSetup);

  void OnDisable() override;
  void ClearCache();

  std::int64_t BattleId() const { return _battleId; }
  std::int32_t LineIndex() const { return _lineIndex; }

  Owners _lineOwnersTeam1;
  Owners _lineOwnersTeam2;
  std::vector<ScheduleHeroAttackEventData> _scheduledAttacks;  // until the next update
  std::vector<std::int64_t> _skippedAttacks;                   // attackers, until the next roll result

 private:
  friend struct BattleLocationBaseType;

  BattleHero* GetBattleHero(Heroes& free, const Fighter& fighter, const Fighters& placed) const;
  BattleHero* GetRandom(Owners& owners, const Heroes& team) const;

  Ref<BattleHeroesIndexProviderBase> _indexProvider;
  bool _getHeroByIndex = false;            // use the views in order instead of keeping a fighter on its view
  bool _updatePositionVisibility = false;  // show only the places that are taken

  std::int64_t _battleId = 0;
  std::int32_t _lineIndex = 0;
  std::unordered_map<std::int64_t, Ref<BattleHero>> _heroById;
};

}  // namespace Zemlo
