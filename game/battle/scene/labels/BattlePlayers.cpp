/*
 * Hands out the labels of both teams to the fighters whose heroes are active, whenever the heroes
 * of the line have been updated. Fill works on a copy of the label list: a label that is given out
 * leaves the copy, and those that remain at the end are hidden.
 */
#include "game/battle/scene/labels/BattlePlayerVisualization.h"
#include "game/battle/scene/location/BattleLocationBase.h"

namespace Zemlo {

// Labels the heroes of a battle line.
class BattlePlayers : public ListeningTo<Component, BattleHeroesUpdatedEventData> {
 public:
  void OnEvent(BattleHeroesUpdatedEventData& heroes) override {
    Fill(_team1, heroes.Team1, heroes.InitialSetup);
    Fill(_team2, heroes.Team2, heroes.InitialSetup);
  }

 private:
  friend struct BattlePlayersType;
  using Labels = std::vector<Ref<BattlePlayerVisualization>>;

  // Fighters without a hero have no label. The others keep theirs, so that a new ranking does not rewrite the texts.
  void Fill(const Labels& labels, const BattleData::Fighters& fighters, bool initialSetup) const {
    Labels free = labels;
    for (const BattleData::Fighter& fighter : fighters) {
      const BattleHero* hero = _location->GetFighter(fighter.Id, fighter.LineOwner);
      // A fighter skipped here claims no label, so the one it had stays in the copy and is hidden
      // below.
      if (hero == nullptr || !hero->Host().IsActive()) continue;
      const auto label = FindLabel(free, fighter, fighters);
      if (label == free.end()) continue;
      (*label)->Setup(fighter, initialSetup);
      (*label)->SetupFollower(hero->FollowData());
      free.erase(label);
    }
    for (const auto& label : free) label->Setup({}, initialSetup);
  }

  static Labels::iterator FindLabel(Labels& free, const BattleData::Fighter& fighter,
                                    const BattleData::Fighters& fighters) {
    const auto own = std::ranges::find(free, fighter.Id, &BattlePlayerVisualization::FighterId);
    if (own != free.end()) return own;
    // A label whose fighter is still listed is passed over, since that fighter may come later in
    // the loop. With labels for 7 and 9 and fighters 8 and 9, fighter 8 takes the label of 7 and 9
    // keeps its own.
    return std::ranges::find_if(free, [&](const auto& label) {
      return std::ranges::count(fighters, label->FighterId(), &BattleData::Fighter::Id) == 0;
    });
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
