#include "game/battle/scene/labels/BattlePlayerVisualization.h"
#include "game/battle/scene/location/BattleLocationBase.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

// Labels the heroes of a battle line.
class BattlePlayers : public Component, public IEventListener<BattleHeroesUpdatedEventData> {
 public:
  void OnEvent(BattleHeroesUpdatedEventData& heroes) override {
    Fill(_team1, heroes.Team1, heroes.InitialSetup);
    Fill(_team2, heroes.Team2, heroes.InitialSetup);
  }

 protected:
  void OnEnable() override { GameServices::Subscribe<BattleHeroesUpdatedEventData>(this); }
  void OnDisable() override { GameServices::Unsubscribe<BattleHeroesUpdatedEventData>(this); }

 private:
  friend struct BattlePlayersType;
  using Labels = std::vector<Ref<BattlePlayerVisualization>>;

  // Fighters without a hero have no label.
  void Fill(const Labels& labels, const BattleData::Fighters& fighters, bool initialSetup) const {
    auto label = labels.begin();
    for (const BattleData::Fighter& fighter : fighters) {
      if (label == labels.end()) return;
      const BattleHero* hero = _location->GetFighter(fighter.Id, fighter.LineOwner);
      if (hero == nullptr || !hero->Host().IsActive()) continue;
      (*label)->Setup(fighter, initialSetup);
      (*label++)->SetupFollower(hero->FollowData());
    }
    for (; label != labels.end(); ++label) (*label)->Setup({}, initialSetup);
  }

  Labels _team1;
  Labels _team2;
  Ref<BattleLocationBase> _location;
};

TYPE(BattlePlayers, Component) {
  Field("_team1", &BattlePlayers::_team1);
  Field("_team2", &BattlePlayers::_team2);
  Field("_location", &BattlePlayers::_location);
}

}  // namespace Zemlo
